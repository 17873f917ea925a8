namespace Server.Records;

/// <summary>What lies in a file. Players carry such files about, so one may have been changed on its way.</summary>
internal interface IRecord
{
    /// <summary>Every length and range is as this server would have written it.</summary>
    bool IsSound();
}

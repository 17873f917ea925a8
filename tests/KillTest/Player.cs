namespace KillTest;

/// <summary>A game that does nothing but save. It tells which step it has found and which ones it has stored since.</summary>
internal static class Player
{
    public static void PlayUntilKilled(string folder)
    {
        using var session = Session.Begin();
        Device.files = new FolderFiles(Path.Combine(folder, "files"));
        Device.keys = new FileKeyStore(Path.Combine(folder, "keys"));
        var host = new SceneObject("Game").Add<ResourceManager>();
        EncryptionUtil.Initialize();
        var save = new SaveData(host);
        save.Mount();

        if (save.IsSaveDataExists())
        {
            Run(save.LoadCoroutine());
            if (save.result.IsFailed() && !save.Recovery())
            {
                Console.WriteLine($"lost {save.result.GetErrorCode()}");
                return;
            }
        }
        else
        {
            save.Create();
        }

        var step = save.flagWork.GetWork(Work.TutorialSeq);
        Console.WriteLine($"found {step}");
        while (!GameLoop.isQuitting)
        {
            save.flagWork.SetWork(Work.TutorialSeq, ++step);
            Run(save.SaveCoroutine(true));
            Console.WriteLine($"stored {step}");
        }
        Console.WriteLine($"lost {save.result.GetErrorCode()}");
    }

    private static void Run(Flow steps)
    {
        var sequence = StepRunner.Start(steps);
        while (!sequence.isDone && !GameLoop.isQuitting)
        {
            Background.WaitForAll();
            GameLoop.Step(1 / 60f);
        }
    }
}

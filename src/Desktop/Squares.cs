namespace Desktop;

using System.Numerics;
using Engine;
using Raylib_cs;

/// <summary>The window in squares, some of them marked: for work that is only needed in places.</summary>
internal sealed class Squares
{
    private const int SIDE = 32;

    private bool[,] m_marks = new bool[0, 0];

    private int rows => m_marks.GetLength(0);
    private int columns => m_marks.GetLength(1);

    /// <summary>Begins anew, with none marked.</summary>
    public void Clear()
    {
        var (across, up) = ((int)Screen.window.X / SIDE + 1, (int)Screen.window.Y / SIDE + 1);
        if (columns == across && rows == up)
            Array.Clear(m_marks);
        else
            m_marks = new bool[up, across];
    }

    /// <summary>Marks those that an area touches, in pixels from the lower left corner of the window.</summary>
    public void Mark(Vector2 low, Vector2 high)
    {
        if (high.X < 0 || high.Y < 0 || low.X > columns * SIDE || low.Y > rows * SIDE)
            return;
        for (var row = PlaceOf(low.Y, rows); row <= PlaceOf(high.Y, rows); row++)
            for (var column = PlaceOf(low.X, columns); column <= PlaceOf(high.X, columns); column++)
                m_marks[row, column] = true;

        static int PlaceOf(float pixel, int count) => (int)Math.Clamp(pixel / SIDE, 0, count - 1);
    }

    /// <summary>Stretches a picture over the window, but shows it only in the squares that are marked, or in all others.</summary>
    public void Draw(uint picture, bool isMarked)
    {
        Rlgl.DrawRenderBatchActive();
        var (projection, view) = (Rlgl.GetMatrixProjection(), Rlgl.GetMatrixModelview());
        Rlgl.SetMatrixProjection(Matrix4x4.Identity);
        Rlgl.SetMatrixModelView(Matrix4x4.Identity);
        Rlgl.SetTexture(picture);
        Rlgl.Begin(DrawMode.Quads);
        Rlgl.Color4ub(255, 255, 255, 255);
        for (var row = 0; row < rows; row++)
        {
            for (var column = 0; column < columns; column++)
            {
                var first = column;
                while (column < columns && m_marks[row, column] == isMarked)
                    column++;
                if (column == first)
                    continue;
                Corner(first, row);
                Corner(column, row);
                Corner(column, row + 1);
                Corner(first, row + 1);
            }
        }
        Rlgl.End();
        Rlgl.DrawRenderBatchActive();
        Rlgl.SetTexture(0);
        Rlgl.SetMatrixProjection(projection);
        Rlgl.SetMatrixModelView(view);

        static void Corner(int column, int row)
        {
            var at = new Vector2(column, row) * SIDE / Screen.window;
            Rlgl.TexCoord2f(at.X, at.Y);
            Rlgl.Vertex2f(at.X * 2 - 1, at.Y * 2 - 1);
        }
    }
}

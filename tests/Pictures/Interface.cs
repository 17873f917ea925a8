namespace Pictures;

/// <summary>One of everything that a canvas can hold, over a place with creatures, and somebody who uses it.</summary>
internal sealed class Interface
{
    private static readonly Color s_ink = new(0.263f, 0.157f, 0.227f), s_night = new(0.184f, 0.114f, 0.22f);

    private static readonly (string font, string text)[] s_languages =
    [
        ("Common", "Shall we set out for the meadow with the whole team?"),
        ("Common", "Sollen wir mit der ganzen Gruppe zur Wiese auf\u00ADbrechen?"),
        ("Common", "On part tous ensemble pour la prairie ?"),
        ("Common", "Partiamo per il prato con tutta la squadra?"),
        ("Common", "¿Salimos hacia el prado con todo el equipo?"),
        ("Common", "みんなで\u200Bそうげんに\u200Bでかけますか？ ブロスは\u200Bあと3分です。"),
        ("Korean", "모두 함께 초원으로 떠날까요? 국물은 3분 남았어요."),
        ("Simp_Chinese", "要和全队一起去草地吗？汤还有3分钟就好。"),
        ("Trad_Chinese", "要和全隊一起去草地嗎？湯還有3分鐘就好。"),
    ];

    private readonly Bundle m_skin = Bundle.Open("textures_skin")!;
    private readonly RectTransform m_canvas = new();
    private readonly Image m_button;
    private readonly Image m_icon;
    private readonly ScrollRect m_list;
    private readonly InputField m_field;
    private readonly Text m_answer;

    public Interface()
    {
        new SceneObject("Canvas", m_canvas, null).Add<Canvas>();
        var events = new SceneObject("Events").Add<EventSystem>();
        events.sceneObject.Add<PointerModule>();

        for (var i = 0; i < s_languages.Length; i++)
        {
            var panel = Piece(m_canvas, "panel", 24 + i % 3 * 290, 24 + i / 3 * 140, 274, 124);
            Label(panel.transform, s_languages[i].text, 24, 12, 226, 98, 21, s_languages[i].font);
        }

        m_button = Cushion(m_canvas, "coral", 24, 610, 220, 72);
        var caption = Label(m_button.transform, "Tap me", 16, 0, 188, 67, 25);
        (caption.color, caption.edgeColor, caption.edgeWidth) = (Color.white, s_ink, 1.2f);
        m_answer = Label(m_canvas, "", 24, 550, 220, 40, 18);
        (m_answer.color, m_answer.edgeColor, m_answer.edgeWidth, m_answer.edgeDrop) = (Color.white, s_ink, 2.2f, 1.5f);
        var taps = 0;
        PointerEvents.Of(m_button.sceneObject).pressed.Subscribe(_ => m_button.rectTransform.shift = new(0, -4));
        PointerEvents.Of(m_button.sceneObject).released.Subscribe(_ => m_button.rectTransform.shift = default);
        PointerEvents.Of(m_button.sceneObject).clicked.Subscribe(_ => m_answer.text = $"Tapped {++taps} times");

        for (var i = 0; i < 3; i++)
        {
            var cell = Piece(m_canvas, "well", 280 + i * 100, 594, 88, 88);
            cell.sceneObject.Add<TriggerArea>();
            var veil = Piece(cell.transform, "tile", 8, 8, 72, 72);
            (veil.color, veil.fill, veil.fillAmount) = (s_night.WithAlpha(0.66f), ImageFill.CounterClockwise, 0.3f * i);
        }
        m_icon = Piece(m_canvas, "felt-team", 302, 616, 44, 44);
        DragBetweenCells(m_icon);

        var view = Piece(m_canvas, "well", 930, 24, 326, 420);
        view.sceneObject.Add<RectMask>();
        var content = new SceneObject("Content", view.transform);
        var grid = content.Add<GridLayout>();
        (grid.cellSize, grid.spacing, grid.columnCount, grid.alignment) = (new(92), new(8), 3, TextAlignment.Top);
        grid.SetPadding(0, 0, 12, 12);
        m_list = view.sceneObject.Add<ScrollRect>();
        m_list.content = Place((RectTransform)content.transform, 0, 0, 326, 24 + 8 * 100 - 8);
        for (var i = 0; i < 24; i++)
            Label(Cushion(content.transform, "cream", 0, 0, 92, 92).transform, $"Level {i * 4 + 1}", 8, 54, 76, 30, 16);

        var line = Piece(m_canvas, "well-s", 930, 620, 326, 56);
        m_field = line.sceneObject.Add<InputField>();
        m_field.textComponent = Label(line.transform, "", 16, 0, 294, 56, 21);

        var groove = Piece(m_canvas, "groove", 600, 630, 290, 16);
        var gauge = groove.sceneObject.Add<Slider>();
        gauge.bar = Piece(groove.transform, "bar-life", 3, 2.8f, 284, 10.4f).rectTransform;
        (gauge.bar.anchorMin, gauge.bar.anchorMax, gauge.bar.offsetMin, gauge.bar.offsetMax) = (new(0, 0), new(1, 1), new(3, 3), new(-3, -3));
        gauge.value = 0.7f;
    }

    /// <summary>Somebody taps, drags, scrolls and types; one picture for each.</summary>
    public IEnumerable<(string name, int frames)> Use()
    {
        yield return ("1-rest", 5);

        MoveTo(m_button.rectTransform.screenRect.center);
        EngineInput.feed.PressPointer();
        yield return ("2-pressed", 3);

        EngineInput.feed.ReleasePointer();
        yield return ("3-tapped", 3);

        var from = m_icon.rectTransform.screenRect.center;
        MoveTo(from);
        EngineInput.feed.PressPointer();
        yield return ("", 2);
        MoveTo(from + new Vector2(60, 30));
        yield return ("4-dragged", 2);
        MoveTo(from + new Vector2(190, 10));
        yield return ("", 2);
        EngineInput.feed.ReleasePointer();
        yield return ("5-dropped", 20);

        MoveTo(((RectTransform)m_list.transform).screenRect.center);
        EngineInput.feed.Scroll(new(0, -3));
        yield return ("6-scrolled", 40);

        MoveTo(((RectTransform)m_field.transform).screenRect.center);
        EngineInput.feed.PressPointer();
        EngineInput.feed.ReleasePointer();
        yield return ("", 3);
        EngineInput.feed.Type("Pipkin パン");
        yield return ("7-typed", 6);
    }

    private static void MoveTo(Vector2 position) => EngineInput.feed.MovePointer(position);

    private static void DragBetweenCells(Image icon)
    {
        var element = icon.rectTransform;
        var home = element.position;
        var area = icon.sceneObject.Add<TriggerArea>();
        TriggerArea? below = null;
        area.stayed.Subscribe(other => below = other);
        area.exited.Subscribe(other => below = below == other ? null : below);
        PointerEvents.Of(icon.sceneObject).dragBegan.Subscribe(_ => element.localScale = new(1.15f));
        PointerEvents.Of(icon.sceneObject).dragged.Subscribe(pointer => element.position = new(pointer.position, 0));
        PointerEvents.Of(icon.sceneObject).dragEnded.Subscribe(_ =>
        {
            element.localScale = Vector3.One;
            Tweens.Move(element, below != null ? below.transform.position : home, 0.15f);
        });
    }

    /// <summary>Returns the face, which carries what stands on the cushion and sinks with it.</summary>
    private Image Cushion(Transform parent, string name, float x, float y, float width, float height) =>
        Piece(Piece(parent, name, x, y, width, height).transform, name + "-face", 0, 0, width, height - 5);

    private Image Piece(Transform parent, string name, float x, float y, float width, float height)
    {
        var image = new SceneObject(name, parent).Add<Image>();
        image.sprite = m_skin.Load<Sprite>(name);
        Place(image.rectTransform, x, y, width, height);
        return image;
    }

    private static Text Label(Transform parent, string text, float x, float y, float width, float height, float size, string font = "Common")
    {
        var label = new SceneObject("Text", parent).Add<Text>();
        label.font = Bundle.Open("fonts_" + font.ToLowerInvariant())!.Load<Font>(font);
        (label.text, label.fontSize, label.color, label.isWrapping, label.isAutoSizing) = (text, size, s_ink, true, true);
        Place(label.rectTransform, x, y, width, height);
        return label;
    }

    /// <summary>By the upper left corner, counted down from that of the parent.</summary>
    private static RectTransform Place(RectTransform element, float x, float y, float width, float height)
    {
        element.anchorMin = element.anchorMax = new(0, 1);
        element.sizeDelta = new(width, height);
        element.anchoredPosition = new(x + width / 2, -y - height / 2);
        return element;
    }
}

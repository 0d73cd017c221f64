/**
 * Holds the texts of the guide and shows them with one button for each template. A click only
 * passes the template to onPick. The templates serve as React keys, so they must differ from one
 * another.
 */
export interface Guide {
  kicker: string;
  title: string;
  description: string;
  templates: string[];
}

/** Suggests first questions while the conversation is empty. */
export function ChatGuide({ guide, onPick }: { guide: Guide; onPick: (template: string) => void }) {
  return (
    <section className="analysis-guide">
      <p className="analysis-guide-kicker">{guide.kicker}</p>
      <h2>{guide.title}</h2>
      <p>{guide.description}</p>
      <div className="analysis-guide-templates">
        {guide.templates.map((template) => (
          <button key={template} type="button" onClick={() => onPick(template)}>
            {template}
          </button>
        ))}
      </div>
    </section>
  );
}

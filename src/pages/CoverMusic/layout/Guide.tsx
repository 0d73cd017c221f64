import './Guide.css';

/** Explains what a tool is for. */
export const Guide = ({ title, text }: { title: string; text: string }) => (
  <p className="cm-guide">
    <strong>{title}</strong>
    {text}
  </p>
);

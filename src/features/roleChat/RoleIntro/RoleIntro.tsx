import './RoleIntro.css';

interface RoleIntroProps {
  role: { emoji: string; name: string; intro: string };
  /** Below the sentence about the role. */
  hint?: string;
}

/** Fills the room that an empty chat, or the view above it, leaves. */
export const RoleIntro = ({ role: { emoji, name, intro }, hint }: RoleIntroProps) => (
  <section className="role-intro">
    <span className="role-intro-emoji" aria-hidden="true">
      {emoji}
    </span>
    <h2>{name}</h2>
    <p>{intro}</p>
    {hint && <p className="role-intro-hint">{hint}</p>}
  </section>
);

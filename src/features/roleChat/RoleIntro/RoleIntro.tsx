import './RoleIntro.css';

interface RoleIntroProps {
  role: { emoji: string; name: string; intro: string };
  /** Shown below the introduction of the role. */
  hint?: string;
}

/** Introduces the role. It fills the space of an empty chat. */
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

interface LandingSectionHeadingProps {
  /** The id of the title, by which its section is labelled. */
  id: string
  eyebrow?: string
  title: string
  subtitle?: string
}

export function LandingSectionHeading({ id, eyebrow, title, subtitle }: LandingSectionHeadingProps) {
  return (
    <header className="landing-heading">
      {eyebrow && <p className="caps">{eyebrow}</p>}
      <h2 id={id}>{title}</h2>
      {subtitle && <p>{subtitle}</p>}
    </header>
  )
}

/*
 * Renders the heading, the lead, four numbered steps and a closing note in the chosen language;
 * each step's text is also its key, so the four must differ.
 */
import type { Dictionary } from './dictionary'

export function IntroCard({ texts }: { texts: Dictionary }) {
  const { introTitle, introLead, introStep1, introStep2, introStep3, introStep4, introNote } = texts
  return (
    <section className="ui-card">
      <h1>{introTitle}</h1>
      <p>{introLead}</p>
      <ol>
        {[introStep1, introStep2, introStep3, introStep4].map((step) => (
          <li key={step}>{step}</li>
        ))}
      </ol>
      <p className="secondary">{introNote}</p>
    </section>
  )
}

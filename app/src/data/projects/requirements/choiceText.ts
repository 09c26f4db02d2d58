import type { LookUpText } from '../projectNaming'

/** "Extreme cold (snow)" becomes "extremeColdSnow". */
const keyOf = (text: string): string =>
  text
    .toLowerCase()
    .replace(/[^a-z0-9]+(\w?)/g, (_, next: string) => next.toUpperCase())
    .replace(/^[A-Z]/, (first) => first.toLowerCase())

/** A stored choice in the user's language; names and figures are the same in all. */
export const choiceText = (t: LookUpText, value: string): string =>
  t(`project.requirements.choices.${keyOf(value)}`, value)

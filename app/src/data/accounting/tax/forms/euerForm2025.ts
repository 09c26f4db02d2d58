/** How the XML of the Anlage EÜR of a year calls its parts. */
export interface EuerForm {
  year: number
  source: string
  namespace?: string
  version?: string
  /** The form's fields, by the codes of `euerRows`. */
  fields: Readonly<Record<string, string>>
  /** What the form asks of everybody: legal form, kind of income, owner, whether land was withdrawn. */
  standard: { rechtsform?: string; einkunftsart?: string; owner?: string; land?: string }
}

/**
 * The schema of the tax office comes with its library, for makers of software alone. Fill in only what stands there: a
 * wrong code declares an amount as something else. The XML names what is missing here, and is not sent.
 */
export const euerForm2025: EuerForm = {
  year: 2025,
  source: 'E77 2025: not looked up yet',
  fields: {},
  standard: {},
}

/*
 * Turns the text of a JSON file into an Operator, or throws an error that says what is wrong with
 * it. The names of the facts come from two lists, and the form of a value from a small table, with
 * plain text as the default. Reading goes in steps that rely on each other: parse, make sure it is
 * an object, check every given fact by name and form, then look for needed ones that are absent.
 * The first problem found ends the reading.
 */
import type { Operator } from '@/shared/services/operator'

/**
 * The compiler checks these names against Operator, so a renamed field shows up here. The names
 * below are plain strings without that check.
 */
const needed = ['name', 'address', 'email'] as const satisfies (keyof Operator)[]
/**
 * May be left out of the file, but a fact that is given still has to fit its form: an empty
 * "phone" is refused, no "phone" is fine.
 */
const optional = [
  'phone',
  'representedBy',
  'register',
  'vatId',
  'supervisoryAuthority',
  'dataProtectionContact',
  'serverLocation',
  'breachForm',
  'agreements',
]
/**
 * Typed as plain strings so that includes() below takes any name found in the file. The order is
 * also the one in which the error message lists the names, needed ones first.
 */
export const operatorFacts: readonly string[] = [...needed, ...optional]

/**
 * Spaces alone don't count as text: "  " is trimmed to nothing and refused.
 */
const isText = (value: unknown) => typeof value === 'string' && value.trim() !== ''
/**
 * The pattern fixes the form and Date.parse the range: "24.12.2026" fails the first, "2026-13-01"
 * passes it and fails the second. An object without entries passes, since no day in it is wrong.
 */
const isListOfDays = (value: unknown) =>
  typeof value === 'object' &&
  value !== null &&
  Object.values(value).every((day) => /^\d{4}-\d\d-\d\d$/.test(day) && !Number.isNaN(Date.parse(day)))

/** How facts that are no text have to look. */
const forms: Record<string, { words: string; fits: (value: unknown) => boolean }> = {
  address: { words: 'a list of lines', fits: (value) => Array.isArray(value) && value.every(isText) },
  agreements: { words: 'an object of days, such as {"Stripe": "2026-12-24"}', fits: isListOfDays },
}

/** Reads the file about the operator. A misspelled fact would leave the imprint without it, so it is refused. */
export function readOperator(text: string): Operator {
  // Text that is no JSON throws a SyntaxError here, which goes on to the caller. The result stays
  // unknown until the checks below have passed.
  const given: unknown = JSON.parse(text)
  // typeof gives "object" for null and for lists as well, so both have to be ruled out by
  // themselves.
  if (typeof given !== 'object' || given === null || Array.isArray(given))
    throw new Error('It has to hold one object.')
  // Goes by what the file holds, not by the known names, because only that way a misspelled one is
  // met at all.
  for (const [name, value] of Object.entries(given)) {
    // Has to come before the lookup in forms: a name such as "constructor" would otherwise find
    // something that every object inherits, in place of a form.
    if (!operatorFacts.includes(name))
      throw new Error(`"${name}" is unknown. It takes ${operatorFacts.join(', ')}.`)
    // Facts without an entry in forms have to be text. "address" gets the check for a list of
    // lines, "email" the default.
    const { words, fits } = forms[name] ?? { words: 'a text', fits: isText }
    // Given facts are checked even if they are optional. null is refused too, so a fact that isn't
    // known has to be left out of the file.
    if (!fits(value)) throw new Error(`"${name}" has to be ${words}.`)
  }
  // Looking for the name is enough here, since the loop has already refused empty values. For
  // {"name": "A"} this leaves address and email.
  const missing = needed.filter((name) => !Object.hasOwn(given, name))
  // Names everything that is absent at once, for example "It lacks address and email."
  if (missing.length) throw new Error(`It lacks ${missing.join(' and ')}.`)
  // The cast changes nothing at run time. It rests on the checks above, so a new fact with another
  // form needs its entry in forms.
  return given as Operator
}

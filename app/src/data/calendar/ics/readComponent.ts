import ICAL from 'ical.js'

/** A rule that rests for longer than anybody lives; the library would count each day until then. */
const longestInterval = 1e6

/** Lines with their continuations, which begin with a blank. */
export const linesOf = (text: string): string[] => text.replace(/\r?\n[ \t]/g, '').split(/\r?\n/)

/** Some programs leave out that a date is none with a time. */
const withDateType = (line: string) =>
  line.replace(
    /^((?:DTSTART|DTEND|RDATE|EXDATE|RECURRENCE-ID)(?![^:]*VALUE=)[^:]*):(?=\d{8}(?:,\d{8})*$)/i,
    '$1;VALUE=DATE:',
  )

/** The property of a line; null for one that breaks the rules: the library finds that out when it reads the value. */
function readLine(line: string): ICAL.Property | null {
  try {
    const property = ICAL.Property.fromString(withDateType(line))
    const values = property.getValues()
    const isEmpty = values.length === 0 || (values[0] instanceof ICAL.Recur && !values[0].freq)
    const isEndless = values.some((value) => value instanceof ICAL.Recur && value.interval > longestInterval)
    return isEmpty || isEndless ? null : property
  } catch {
    return null // The rest of the event is worth showing.
  }
}

/** An event of its lines, without those that nobody can read. What lies in it, such as alarms, is left out. */
export function readComponent(lines: readonly string[]): ICAL.Component {
  const component = new ICAL.Component('vevent')
  let depth = 0
  for (const line of lines) {
    if (/^BEGIN:/i.test(line)) depth++
    const property = depth ? null : readLine(line)
    if (/^END:/i.test(line)) depth--
    if (property) component.addProperty(property)
  }
  return component
}

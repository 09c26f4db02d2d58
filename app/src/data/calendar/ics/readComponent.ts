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

/** What the calendar keeps of an event. */
const kept =
  /^(UID|SEQUENCE|SUMMARY|DESCRIPTION|LOCATION|STATUS|DTSTART|DTEND|DURATION|RRULE|RDATE|EXDATE|RECURRENCE-ID)[;:]/i

/** The library finds out that a line breaks the rules only when it reads the value. */
function isReadable(property: ICAL.Property): boolean {
  const values = property.getValues()
  return (
    values.length > 0 &&
    values.every(
      (value) => !(value instanceof ICAL.Recur) || (value.freq && value.interval <= longestInterval),
    )
  )
}

/**
 * An event of its lines, without those that nobody can read: the others are worth showing. What lies in it, such as
 * alarms, is left out. Its times go by the clocks of the calendar that it stands in.
 */
export function readComponent(lines: readonly string[], calendar?: ICAL.Component): ICAL.Component {
  const component = new ICAL.Component('vevent')
  calendar?.addSubcomponent(component)
  let depth = 0
  for (const line of lines) {
    if (/^BEGIN:/i.test(line)) depth++
    else if (/^END:/i.test(line)) depth--
    if (depth || !kept.test(line)) continue
    let property: ICAL.Property | undefined
    try {
      property = component.addProperty(ICAL.Property.fromString(withDateType(line)))
      if (isReadable(property)) continue
    } catch {
      // An unreadable property goes, like one without a value.
    }
    if (property) component.removeProperty(property)
  }
  return component
}

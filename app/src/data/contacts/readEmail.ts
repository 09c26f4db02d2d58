import { plainEmail } from './people'

/** The address in what somebody has pasted, such as "Ida Holm <ida@example.org>," or "mailto:ida@example.org". */
export const readEmail = (text: string): string =>
  plainEmail(
    text
      .replace(/^.*<([^<>]*)>.*$/, '$1')
      .replace(/^\s*mailto:([^?]*).*$/i, '$1')
      .replace(/[.,;\s]+$/, ''),
  )

/**
 * All addresses of a pasted text: "Holm, Ida <ida@example.org>; bo@example.org" names two people. Of a column of a table a
 * field makes one line, with spaces.
 */
export function readEmails(text: string): string[] {
  const parts = text.split(/[\s,;]/).filter((part) => part.includes('@'))
  return parts.length ? [...new Set(parts.map(readEmail))] : [readEmail(text)]
}

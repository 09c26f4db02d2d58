import { plainEmail } from './people'

/** The address in what somebody has pasted, such as "Ida Holm <ida@example.org>," or "mailto:ida@example.org". */
export const readEmail = (text: string): string =>
  plainEmail(
    text
      .replace(/^.*<([^<>]*)>.*$/, '$1')
      .replace(/^\s*mailto:([^?]*).*$/i, '$1')
      .replace(/[.,;\s]+$/, ''),
  )

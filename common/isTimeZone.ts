/** Whether a text names a zone, such as "Europe/Berlin". */
export function isTimeZone(name: unknown): name is string {
  try {
    return typeof name === 'string' && !!new Intl.DateTimeFormat('en', { timeZone: name })
  } catch {
    return false
  }
}

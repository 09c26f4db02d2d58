/** A moment as people of a language write it, on this device's clocks. */
export const isoDateTime = (iso: string, language: string): string =>
  new Date(iso).toLocaleString(language, { dateStyle: 'medium', timeStyle: 'short' })

let formattingLocale: string | undefined

/** Follows the language of the application, or of the document that is made. */
export function setFormattingLocale(locale: string | undefined): void {
  formattingLocale = locale
}

export const getFormattingLocale = (): string | undefined => formattingLocale

const formats = new Map<string, Intl.NumberFormat>()

/** The format of a language, made once: making one takes longer than drawing a row of a list. */
export function numberFormat(
  locale: string | undefined,
  options: Intl.NumberFormatOptions = {},
): Intl.NumberFormat {
  const key = JSON.stringify([locale, options])
  let format = formats.get(key)
  if (!format) {
    format = new Intl.NumberFormat(locale, options)
    formats.set(key, format)
  }
  return format
}

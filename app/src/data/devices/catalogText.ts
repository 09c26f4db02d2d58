import { getLocale, type Translate } from '@/i18n'
import { numberFormat } from '@/shared/utils/numberFormat'

const figures = /\d+(?:\.\d+)?/g
/** "11.5–17 V" */
const measure = /^[\d.–]+ [A-Za-z]{1,3}$/

/** "Payload up to 4.5 kg" is `payloadUpToKg`. */
const keyOf = (phrase: string): string =>
  (phrase.toLowerCase().match(/[a-z]+/g) ?? [])
    .map((word, index) => (index ? word.charAt(0).toUpperCase() + word.slice(1) : word))
    .join('')

/** A text of the catalogue, whose few recurring phrases are translated; its figures fill {a} and {b}. */
export const catalogText = (t: Translate, text: string): string =>
  text
    .split(/([.,;] |\.$)/)
    .map((phrase, index) => {
      const key = index % 2 ? '' : keyOf(phrase)
      if (!key) return phrase
      const format = numberFormat(getLocale(), { useGrouping: false })
      const read = (figure: string) => format.format(Number(figure))
      if (measure.test(phrase)) return phrase.replace(figures, read)
      const [a, b] = (phrase.match(figures) ?? []).map(read)
      return t(`catalogTexts.${key}`, phrase, { a: a ?? '', b: b ?? '' })
    })
    .join('')

import type { ConversionLosses, LostThing } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'

/** What didn't come along, in whole sentences: "A chart and 2 pictures are missing." */
export function useLossText(): (losses: ConversionLosses) => string {
  const { t, tPlural, locale } = useTranslation()
  return ({ missing = {}, unsolvedCells = 0, rowLimit, isEndMissing, signs = [] }) => {
    const { chart = 0, picture = 0, drawing = 0, document = 0, media = 0 } = missing
    const count: Record<LostThing, string | 0> = {
      chart: chart && tPlural('pdfTools.lost.chart', chart, { one: 'a chart', other: '{count} charts' }),
      picture:
        picture && tPlural('pdfTools.lost.picture', picture, { one: 'a picture', other: '{count} pictures' }),
      drawing:
        drawing && tPlural('pdfTools.lost.drawing', drawing, { one: 'a drawing', other: '{count} drawings' }),
      document:
        document &&
        tPlural('pdfTools.lost.document', document, {
          one: 'an embedded document',
          other: '{count} embedded documents',
        }),
      media:
        media && tPlural('pdfTools.lost.media', media, { one: 'a recording', other: '{count} recordings' }),
    }
    const things = Object.values(count).filter((part) => part !== 0)
    const total = chart + picture + drawing + document + media
    const list = new Intl.ListFormat(locale, { type: 'conjunction' }).format(things)
    const sentences = [
      total > 0 &&
        tPlural(
          'pdfTools.lost.missing',
          total,
          { one: '{things} is missing.', other: '{things} are missing.' },
          {
            things: list.charAt(0).toLocaleUpperCase(locale) + list.slice(1),
          },
        ),
      unsolvedCells > 0 &&
        tPlural('pdfTools.lost.unsolved', unsolvedCells, {
          one: 'One cell holds no result yet. Open and save the file in a spreadsheet program.',
          other: '{count} cells hold no result yet. Open and save the file in a spreadsheet program.',
        }),
      rowLimit &&
        t('pdfTools.lost.rows', 'Only the first {count} rows were read.', {
          count: rowLimit.toLocaleString(locale),
        }),
      isEndMissing && t('pdfTools.errors.endMissing', 'The end of this file is missing. Fetch it again.'),
      signs.includes('offline') &&
        t('pdfTools.lost.offline', 'Asian signs are missing: their font comes with the next network.'),
      signs.includes('rightToLeft') &&
        t('pdfTools.lost.rightToLeft', 'Text in Arabic or Hebrew letters is missing.'),
      signs.includes('noFont') &&
        t('pdfTools.lost.noFont', 'Some signs are missing, as no font here has them.'),
    ]
    return sentences.filter(Boolean).join(' ')
  }
}

/*
 * Converts small made-up Word files with one chart to PDF and checks the words that come out, not
 * the shapes. `points` and `series` build the chart's XML, and `convert` wraps it in a document,
 * runs the tool and gives back the text with the count of what is missing. The locale is shared
 * state that decides how numbers are written, so it is reset after each test.
 */
import { afterEach, expect, it } from 'vitest'
import { setFormattingLocale } from '@/shared/utils/numberFormat'
import { makeDocx } from '../../testing/testDocx'
import { readTexts, runTool } from '../../testing/testPdfs'

afterEach(() => setFormattingLocale(undefined))

const points = (values: readonly (string | number)[]) =>
  values.map((value, index) => `<c:pt idx="${index}"><c:v>${value}</c:v></c:pt>`).join('')
const series = (name: string, values: readonly number[]) => `<c:ser>
  <c:tx><c:v>${name}</c:v></c:tx><c:cat><c:strCache>${points(['Prep', 'Shoot'])}</c:strCache></c:cat>
  <c:val><c:numCache><c:formatCode>#,##0 "€"</c:formatCode>${points(values)}</c:numCache></c:val></c:ser>`

async function convert(plot: string) {
  const chart = `<c:chartSpace xmlns:c="c"><c:chart><c:plotArea>${plot}</c:plotArea><c:legend/></c:chart></c:chartSpace>`
  // The extent is in EMU, 12,700 to a point: this frame is 400 by 200 points.
  const drawing =
    '<w:p><w:r><w:drawing><wp:inline><wp:extent cx="5080000" cy="2540000"/><c:chart r:id="chart"/></wp:inline></w:drawing></w:r></w:p>'
  const { result, metadata } = await runTool('word-to-pdf', [makeDocx(drawing, { chart })])
  const [text = ''] = await readTexts(result)
  return { words: text.replace(/\s+/g, ' ').trim(), missing: metadata?.losses?.missing }
}

it('draws a chart with its categories, its series and a scale in the format of its cells', async () => {
  setFormattingLocale('de-DE')
  const bars = [series('Planned', [900, 2400]), series('Spent', [1100, 3600])].join('')
  const { words, missing } = await convert(`<c:barChart><c:grouping val="stacked"/>${bars}</c:barChart>`)
  expect(missing).toEqual({})
  // Stacked, the highest bar ends at 6.000.
  for (const word of ['Prep', 'Shoot', 'Planned', 'Spent', '0 €', '6.000 €']) expect(words).toContain(word)
})

it('says that a chart is missing where the file keeps none of its numbers', async () => {
  // The cache has a format but no points, so `readChart` drops the series and gives null.
  const { missing } = await convert(`<c:pieChart>${series('Spent', [])}</c:pieChart>`)
  expect(missing).toEqual({ chart: 1 })
})

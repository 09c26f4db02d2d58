import { type LinePlace, linePlaces } from '../draw/linePlaces'
import { pdfFiles, pdfTool } from '../pdfTool'

export default pdfTool({
  slug: 'page-numbers',
  group: 'edit',
  order: 3,
  name: (t) => t('pdfTools.page-numbers.name', 'Page Numbers'),
  summary: (t) => t('pdfTools.page-numbers.summary', 'Numbers the pages, at the edge that you choose'),
  action: (t) => t('pdfTools.page-numbers.action', 'Number pages'),
  resultWord: (t) => t('pdfTools.page-numbers.result', 'numbered'),
  features: ['number', 'pagination', 'nummerieren', 'Seitenzahlen', 'Paginierung'],
  accept: pdfFiles,
  options: {
    place: {
      kind: 'choice',
      value: 'bottomMiddle',
      label: (t) => t('pdfTools.page-numbers.place', 'Place'),
      choices: [
        { value: 'bottomMiddle', label: (t) => t('pdfTools.page-numbers.bottomMiddle', 'Bottom, middle') },
        { value: 'bottomRight', label: (t) => t('pdfTools.page-numbers.bottomRight', 'Bottom right') },
        { value: 'bottomLeft', label: (t) => t('pdfTools.page-numbers.bottomLeft', 'Bottom left') },
        { value: 'topMiddle', label: (t) => t('pdfTools.page-numbers.topMiddle', 'Top, middle') },
        { value: 'topRight', label: (t) => t('pdfTools.page-numbers.topRight', 'Top right') },
        { value: 'topLeft', label: (t) => t('pdfTools.page-numbers.topLeft', 'Top left') },
      ],
    },
    style: {
      kind: 'choice',
      value: 'number',
      label: (t) => t('pdfTools.page-numbers.style', 'Look'),
      choices: [
        { value: 'number', label: () => '3' },
        { value: 'count', label: () => '3 / 12' },
      ],
    },
    first: {
      kind: 'number',
      value: 1,
      min: -999,
      max: 9999,
      label: (t) => t('pdfTools.page-numbers.first', 'Number of the first page'),
      hint: (t) => t('pdfTools.page-numbers.firstHint', 'With 0 the second page is number 1.'),
    },
    isFirstBare: {
      kind: 'switch',
      value: false,
      label: (t) => t('pdfTools.page-numbers.isFirstBare', 'None on the first page'),
    },
    size: {
      kind: 'number',
      value: 10,
      min: 5,
      max: 72,
      unit: () => 'pt',
      label: (t) => t('pdfTools.fontSize', 'Font size'),
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  async run([file], { name, range, place, style, first, isFirstBare, size }, progress) {
    const [{ editPages }, { drawLines }, { colorOf }, { BLACK }] = await Promise.all([
      import('../draw/editPages'),
      import('../draw/drawLines'),
      import('../draw/embedContent'),
      import('@/shared/utils/pdfColors'),
    ])
    const spot: LinePlace = linePlaces.find((known) => known === place) ?? 'bottomMiddle'
    const start = Math.round(first)
    return editPages(
      file,
      {
        name,
        range,
        edit: (document, pages) => {
          const last = document.getPageCount() + start - 1
          return drawLines(document, pages, {
            size,
            color: colorOf(BLACK),
            linesOf: (page) => {
              const number = page + start - 1
              // Pages before number 1, such as covers, have none.
              if (number < 1 || (isFirstBare && page === 1)) return {}
              return { [spot]: style === 'count' ? `${number} / ${last}` : `${number}` }
            },
          })
        },
      },
      progress,
    )
  },
})

/*
 * Writes up to six lines of text into the head and foot of the chosen pages, with placeholders
 * replaced for each page. The six text options are gathered into one object and looked up by the
 * names in linePlaces, so option keys and places must match. editPages picks the pages, and
 * drawLines asks linesOf for the texts of a page.
 */
import { linePlaces } from '../draw/linePlaces'
import { pdfFiles, pdfTool, stemOf } from '../pdfTool'

export default pdfTool({
  slug: 'header-footer',
  group: 'edit',
  order: 4,
  name: (t) => t('pdfTools.header-footer.name', 'Header and Footer'),
  summary: (t) => t('pdfTools.header-footer.summary', 'A line above and below, with page, date or file name'),
  action: (t) => t('pdfTools.header-footer.action', 'Add lines'),
  resultWord: (t) => t('pdfTools.header-footer.result', 'with header'),
  features: ['title', 'date', 'Kopfzeile', 'Fußzeile', 'Datum', 'Titel'],
  accept: pdfFiles,
  options: {
    topLeft: {
      kind: 'text',
      value: '',
      label: (t) => t('pdfTools.header-footer.topLeft', 'Above, left'),
      hint: (t) =>
        t(
          'pdfTools.header-footer.hint',
          '[page], [pages], [date] and [file] are filled in, as in “Page [page] of [pages]”.',
        ),
    },
    topMiddle: {
      kind: 'text',
      value: '',
      label: (t) => t('pdfTools.header-footer.topMiddle', 'Above, middle'),
    },
    topRight: {
      kind: 'text',
      value: '',
      label: (t) => t('pdfTools.header-footer.topRight', 'Above, right'),
    },
    bottomLeft: {
      kind: 'text',
      value: '',
      label: (t) => t('pdfTools.header-footer.bottomLeft', 'Below, left'),
    },
    bottomMiddle: {
      kind: 'text',
      value: '[page] / [pages]',
      label: (t) => t('pdfTools.header-footer.bottomMiddle', 'Below, middle'),
    },
    bottomRight: {
      kind: 'text',
      value: '',
      label: (t) => t('pdfTools.header-footer.bottomRight', 'Below, right'),
    },
    size: {
      kind: 'number',
      value: 9,
      min: 5,
      max: 72,
      unit: () => 'pt',
      label: (t) => t('pdfTools.fontSize', 'Font size'),
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  // All options not named here end up in texts, so a new option that isn't a line of text has to
  // be taken out by name.
  async run([file], { name, range, size, ...texts }, progress) {
    const [{ editPages }, { drawLines }, { colorOf }, { BLACK }, { formatDate }] = await Promise.all([
      import('../draw/editPages'),
      import('../draw/drawLines'),
      import('../draw/embedContent'),
      import('@/shared/utils/pdfColors'),
      import('@/shared/utils/dates'),
    ])
    // Turns "[page] / [pages]" on page 3 of 12 into "3 / 12". English and German words are both
    // understood, whatever the interface language.
    const fill = (text: string, page: number, pages: number) => {
      const words: Record<string, string> = {
        page: `${page}`,
        seite: `${page}`,
        pages: `${pages}`,
        seiten: `${pages}`,
        date: formatDate(new Date()),
        datum: formatDate(new Date()),
        file: stemOf(file.name),
        datei: stemOf(file.name),
      }
      // The text is replaced in a single pass, so a file name that itself contains "[page]" is put
      // in as it stands. Other words in brackets match nothing and stay in the text.
      return text
        .trim()
        .replace(
          /\[(page|seite|pages|seiten|date|datum|file|datei)\]/gi,
          (_, word: string) => words[word.toLowerCase()] ?? '',
        )
    }
    return editPages(
      file,
      {
        name,
        range,
        edit: (document, pages) =>
          drawLines(document, pages, {
            size,
            color: colorOf(BLACK),
            // The total is the page count of the whole document, not of the chosen range: with
            // pages 2 to 4 of 10 chosen, [pages] still gives 10.
            linesOf: (page) =>
              Object.fromEntries(
                linePlaces.map((place) => [place, fill(texts[place], page, document.getPageCount())]),
              ),
          }),
      },
      progress,
    )
  },
})

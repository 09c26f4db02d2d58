/*
 * Puts a text or an image as a stamp on chosen pages. The mode option decides which of the other
 * fields are shown, while width, x and y, all in percent, apply to both kinds. run keeps name and
 * range for editPages and bundles the rest as settings for drawStamps, which draws from inside the
 * edit callback.
 */
import { BLACK, BRAND_NAVY, STATUS_AMBER_DARK, STATUS_GREEN, STATUS_RED } from '@/shared/utils/pdfColors'
import { pdfFiles, pdfTool } from '../pdfTool'

/**
 * Shared by the text and color fields, so both appear and vanish together with the mode.
 */
const isText = ({ mode }: Readonly<Record<string, unknown>>) => mode === 'text'

export default pdfTool({
  slug: 'add-stamps',
  group: 'edit',
  order: 6,
  name: (t) => t('pdfTools.add-stamps.name', 'Add Stamps'),
  summary: (t) => t('pdfTools.add-stamps.summary', '“Approved”, “Paid” or your logo on one spot'),
  action: (t) => t('pdfTools.add-stamps.action', 'Stamp pages'),
  resultWord: (t) => t('pdfTools.add-stamps.result', 'stamped'),
  features: ['approved', 'paid', 'received', 'logo', 'Stempel', 'genehmigt', 'bezahlt', 'Eingang'],
  accept: pdfFiles,
  options: {
    mode: {
      kind: 'choice',
      value: 'text',
      label: (t) => t('pdfTools.add-stamps.mode', 'Kind of stamp'),
      choices: [
        { value: 'text', label: (t) => t('pdfTools.add-stamps.text', 'Text') },
        { value: 'image', label: (t) => t('pdfTools.add-stamps.image', 'Image') },
      ],
    },
    text: {
      kind: 'text',
      value: 'APPROVED',
      isNeeded: true,
      // Uses the same key as the text choice of mode, so one translation serves both places.
      label: (t) => t('pdfTools.add-stamps.text', 'Text'),
      isShown: isText,
    },
    image: {
      kind: 'picture',
      value: null,
      label: (t) => t('pdfTools.add-stamps.image', 'Image'),
      // The image starts as null and this only governs whether the field is shown, so drawStamps
      // can get null here even in image mode.
      isShown: ({ mode }) => mode === 'image',
    },
    color: {
      kind: 'color',
      value: STATUS_GREEN,
      palette: [STATUS_GREEN, STATUS_RED, STATUS_AMBER_DARK, BRAND_NAVY, BLACK],
      label: (t) => t('pdfTools.watermark.color', 'Color'),
      isShown: isText,
    },
    width: {
      kind: 'number',
      value: 28,
      min: 3,
      max: 100,
      isScale: true,
      unit: () => '%',
      label: (t) => t('pdfTools.add-stamps.width', 'Width'),
    },
    x: {
      kind: 'number',
      value: 64,
      min: 0,
      max: 100,
      isScale: true,
      unit: () => '%',
      label: (t) => t('pdfTools.add-stamps.x', 'From the left'),
    },
    y: {
      kind: 'number',
      value: 6,
      min: 0,
      max: 100,
      isScale: true,
      unit: () => '%',
      label: (t) => t('pdfTools.add-stamps.y', 'From above'),
    },
    range: { kind: 'pages', value: '', label: (t) => t('pdfTools.pages', 'Pages') },
  },
  // The rest pattern gathers text, image, color, width, x and y. An option added above therefore
  // reaches drawStamps without a change here, unless it is taken out by name as mode is.
  async run([file], { name, range, mode, ...stamp }, progress) {
    const [{ editPages }, { drawStamps }] = await Promise.all([
      import('../draw/editPages'),
      import('../draw/drawStamps'),
    ])
    // Narrows mode to the two literals: "image" stays, and anything else counts as text. It stands
    // apart from the spread because the choice has to be checked first.
    const settings = { ...stamp, mode: mode === 'image' ? 'image' : 'text' } as const
    return editPages(
      file,
      { name, range, edit: (document, pages) => drawStamps(document, pages, settings) },
      progress,
    )
  },
})

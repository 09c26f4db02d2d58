import type { PDFDocumentProxy } from 'pdfjs-dist'
import type { Box } from '@/data/pdf-tools'

export interface FormField {
  name: string
  label: string
  kind: 'text' | 'area' | 'check' | 'choice' | 'list'
  /** The text of the field, or what is chosen in it. */
  values: readonly string[]
  options: readonly { value: string; label: string }[]
  maxLength?: number
  /** The number of the page, counted from 1. */
  page: number
  /** The first place of the field, in points from the upper left. */
  box: Box
}

/** What the reader tells of a field's place on a page. */
interface Widget {
  subtype: string
  fieldType?: 'Tx' | 'Btn' | 'Ch' | 'Sig'
  fieldName?: string
  fieldValue?: string | readonly string[] | null
  alternativeText?: string
  rect: readonly number[]
  readOnly?: boolean
  hidden?: boolean
  multiLine?: boolean
  maxLen?: number
  checkBox?: boolean
  radioButton?: boolean
  exportValue?: string
  buttonValue?: string
  multiSelect?: boolean
  options?: readonly { exportValue: string; displayValue: string }[]
}

const chosen = (value: Widget['fieldValue']): readonly string[] =>
  (typeof value === 'string' ? [value] : (value ?? [])).filter((one) => one && one !== 'Off')

function kindOf(widget: Widget): FormField['kind'] | null {
  if (widget.readOnly || widget.hidden || !widget.fieldName) return null
  if (widget.fieldType === 'Tx') return widget.multiLine ? 'area' : 'text'
  if (widget.fieldType === 'Ch') return widget.multiSelect ? 'list' : 'choice'
  if (widget.checkBox) return 'check'
  return widget.radioButton ? 'choice' : null
}

/** The fields that somebody can fill in, as people read them: by page, from above, from the left. */
export async function readFields(pdfDocument: PDFDocumentProxy): Promise<FormField[]> {
  const found = new Map<string, FormField>()
  for (let number = 1; number <= pdfDocument.numPages; number++) {
    const page = await pdfDocument.getPage(number)
    const viewport = page.getViewport({ scale: 1 / page.userUnit })
    const widgets = ((await page.getAnnotations()) as Widget[]).flatMap((widget) => {
      const kind = widget.subtype === 'Widget' && kindOf(widget)
      if (!kind) return []
      const [x1 = 0, y1 = 0, x2 = 0, y2 = 0] = viewport.convertToViewportRectangle([...widget.rect])
      const box = {
        x: Math.min(x1, x2),
        y: Math.min(y1, y2),
        width: Math.abs(x2 - x1),
        height: Math.abs(y2 - y1),
      }
      return [{ widget, kind, box }]
    })
    // Fields of one line rarely stand at exactly one height.
    const lineOf = ({ y, height }: Box) => Math.round((y + height / 2) / 8)
    widgets.sort((a, b) => lineOf(a.box) - lineOf(b.box) || a.box.x - b.box.x)
    for (const { widget, kind, box } of widgets) {
      const { fieldName: name = '', alternativeText } = widget
      const own = widget.exportValue || widget.buttonValue || ''
      const options =
        widget.options?.map(({ exportValue, displayValue }) => ({
          value: exportValue,
          label: displayValue,
        })) ?? (own ? [{ value: own, label: own }] : [])
      const known = found.get(name)
      if (!known) {
        found.set(name, {
          name,
          label: alternativeText || (name.split('.').at(-1) ?? name),
          kind,
          values: chosen(widget.fieldValue),
          options,
          maxLength: widget.maxLen || undefined,
          page: number,
          box,
        })
        continue
      }
      // Of several boxes with one name only one can be ticked, unless all mean the same.
      if (!own || known.options.some(({ value }) => value === own)) continue
      known.options = [...known.options, ...options]
      known.kind = 'choice'
    }
  }
  return [...found.values()]
}

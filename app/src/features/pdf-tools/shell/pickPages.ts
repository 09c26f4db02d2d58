import { type PdfTool, parsePageRange, writePageRange } from '@/data/pdf-tools'

/** Pages that are chosen in the preview, which says the same as the field beside it. */
export interface PagePicker {
  /** Pages that stay or are worked on; the others are crossed out. */
  chosen: (pageCount: number) => ReadonlySet<number>
  toggle: (page: number, pageCount: number) => void
}

const allPages = (count: number) => Array.from({ length: count }, (_, index) => index + 1)

export function pickPages(
  { options }: PdfTool,
  values: Readonly<Record<string, unknown>>,
  onChange: (values: Record<string, unknown>) => void,
): PagePicker | undefined {
  for (const [id, option] of Object.entries(options)) {
    if (option.kind !== 'pages' || option.isList || option.isShown?.(values) === false) continue
    const text = String(values[id]).trim()
    const named = (count: number) => (text || option.isNeeded ? parsePageRange(text, count) : allPages(count))
    return {
      chosen: (count) => {
        const pages = new Set(named(count))
        return option.isRemoval ? new Set(allPages(count).filter((page) => !pages.has(page))) : pages
      },
      toggle: (page, count) => {
        const pages = new Set(named(count))
        if (!pages.delete(page)) pages.add(page)
        const isAll = pages.size === count && !option.isNeeded
        onChange({ ...values, [id]: isAll ? '' : writePageRange([...pages].sort((a, b) => a - b)) })
      },
    }
  }
  return undefined
}

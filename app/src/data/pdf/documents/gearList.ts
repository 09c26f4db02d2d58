import { buildDocDefinition } from '../buildDocDefinition'
import { gearListHtml } from '../gearListHtml'
import type { PdfDocument } from '../pdfDocument'
import { reviveDiff } from '../serializedDiff'
import type { PdfContentOptions, PdfGroup, PdfSnapshot, PdfTheme, SerializedDiff } from '../snapshotTypes'

export interface GearListData {
  snapshot: PdfSnapshot
  theme: PdfTheme
  options?: Omit<PdfContentOptions, 'diff' | 'groups'> & {
    diff?: SerializedDiff
    groups?: readonly (Omit<PdfGroup, 'diff'> & { diff?: SerializedDiff })[]
  }
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    gearList: GearListData
  }
}

const contentOf = ({ options }: GearListData): PdfContentOptions => ({
  ...options,
  diff: reviveDiff(options?.diff),
  groups: options?.groups?.map((group) => ({ ...group, diff: reviveDiff(group.diff) })),
})

const gearList: PdfDocument<GearListData> = {
  build: (data, { t }) => {
    if (!data?.snapshot) throw new Error('No snapshot data provided')
    return buildDocDefinition(data.snapshot, t, data.theme, contentOf(data))
  },
  html: (data, { t }) => gearListHtml(data.snapshot, t, data.theme, contentOf(data)),
}
export default gearList

/*
 * Has findBlankPages search the opened PDF and hands the range it finds to the shared worker
 * template as the proposed value.
 */
import type { PdfTool } from '@/data/pdf-tools'
import { findBlankPages } from '../organize/findBlankPages'
import { WorkerToolTemplate } from '../shell/WorkerToolTemplate'

/** Proposes the pages; the person decides. */
export default function RemoveBlankPagesTool({ tool }: { tool: PdfTool }) {
  return (
    <WorkerToolTemplate
      tool={tool}
      proposeValues={async (pdfDocument) => ({ range: await findBlankPages(pdfDocument) })}
    />
  )
}

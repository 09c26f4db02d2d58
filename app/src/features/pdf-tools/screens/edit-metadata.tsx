/*
 * Fills one field per option of the tool with the entry of the same name in the PDF's document
 * information; a missing entry becomes an empty string.
 */
import type { PdfTool } from '@/data/pdf-tools'
import { WorkerToolTemplate } from '../shell/WorkerToolTemplate'

/** Begins with what the file says about itself. */
export default function EditMetadataTool({ tool }: { tool: PdfTool }) {
  return (
    <WorkerToolTemplate
      tool={tool}
      proposeValues={async (pdfDocument) => {
        const info = (await pdfDocument.getMetadata()).info as Record<string, unknown>
        return Object.fromEntries(
          Object.keys(tool.options).map((property) => [property, String(info[property] ?? '')]),
        )
      }}
    />
  )
}

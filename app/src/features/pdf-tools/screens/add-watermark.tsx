/*
 * Runs the shared worker template and draws the preview with a watermark grid fed by the current
 * values and page shape.
 */
import type { PdfTool } from '@/data/pdf-tools'
import { WorkerToolTemplate } from '../shell/WorkerToolTemplate'
import { WatermarkPreviewGrid } from '../watermark/WatermarkPreviewGrid'

export default function WatermarkTool({ tool }: { tool: PdfTool }) {
  return (
    <WorkerToolTemplate
      tool={tool}
      renderPreview={(values, shape) => <WatermarkPreviewGrid values={values} shape={shape} />}
    />
  )
}

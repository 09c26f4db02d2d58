/*
 * Turns the four crop margins, kept as percentages, into a frame on the page and back. The frame
 * shows what is left between the margins, and moving it reports all four margins anew.
 */
import type { PdfTool } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { MovableBox } from '../editor/MovableBox'
import { WorkerToolTemplate } from '../shell/WorkerToolTemplate'

/** Crops pages by a frame around what stays. */
export default function CropPdfTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  return (
    <WorkerToolTemplate
      tool={tool}
      renderHandles={(values, shape, onChange) => {
        const { left, top, right, bottom } = values as Record<string, number>
        const part = (percent = 0, whole: number) => (whole * percent) / 100
        // Neither side is drawn smaller than 5 percent of the page: margins of 60 left and 38
        // right leave 2, yet the frame is 5 percent wide.
        const box = {
          x: part(left, shape.width),
          y: part(top, shape.height),
          width: Math.max(part(5, shape.width), part(100 - (left ?? 0) - (right ?? 0), shape.width)),
          height: Math.max(part(5, shape.height), part(100 - (top ?? 0) - (bottom ?? 0), shape.height)),
        }
        // Rounds to a tenth of a percent: 100 of 612 is 16.34 percent and becomes 16.3.
        const percent = (length: number, whole: number) => Math.round((length / whole) * 1000) / 10
        return (
          <MovableBox
            label={t('pdfTools.crop-pdf.frame', 'What stays')}
            className="is-crop"
            box={box}
            shape={shape}
            isSelected
            isFrame
            onSelect={() => {}}
            onChange={({ x, y, width, height }) =>
              onChange({
                left: percent(x, shape.width),
                top: percent(y, shape.height),
                right: percent(shape.width - x - width, shape.width),
                bottom: percent(shape.height - y - height, shape.height),
              })
            }
          />
        )
      }}
    />
  )
}

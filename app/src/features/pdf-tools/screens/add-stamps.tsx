/*
 * Proposes a translated text as the first value, then draws the stamp in a movable box over the
 * page. The values pass through layOutStamp to become a box in the units of the page shape. What
 * MovableBox reports goes back through onChange as percentages of the page, without a height.
 * Inside the box either the picture or a bordered text is drawn from the box handed to the drawing
 * function.
 */
import { layOutStamp, type PdfTool, type StampSettings, stampBaseline, stampPadding } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { MovableBox } from '../editor/MovableBox'
import { measureText } from '../editor/measureText'
import type { PageShape } from '../shell/LargePage'
import { WorkerToolTemplate } from '../shell/WorkerToolTemplate'
import { useMarkFont } from '../watermark/useMarkFont'
import { usePicture } from '../watermark/usePicture'

type Values = Readonly<Record<string, unknown>>

/** A stamp to drag to its spot. */
export default function AddStampsTool({ tool }: { tool: PdfTool }) {
  const { t } = useTranslation()
  const text = t('pdfTools.add-stamps.approved', 'APPROVED')
  return (
    <WorkerToolTemplate
      tool={tool}
      proposeValues={async () => ({ text })}
      renderHandles={(values, shape, onChange) => (
        <StampBox values={values} shape={shape} onChange={onChange} />
      )}
    />
  )
}

interface StampBoxProps {
  values: Values
  shape: PageShape
  onChange: (values: Values) => void
}

function StampBox({ values, shape, onChange }: StampBoxProps) {
  const { t } = useTranslation()
  const font = useMarkFont(700)
  // The template hands over untyped values, so this cast is a promise that the tool's options
  // carry these names and types.
  const stamp = values as unknown as StampSettings & { color: string; image: File | null }
  const picture = usePicture(stamp.mode === 'image' ? stamp.image : null)
  const size = { textWidth: measureText(stamp.text, 700), aspect: picture?.aspect }
  // The font size is left out because the drawing below derives it again from the width it is
  // given.
  const { fontSize: _, ...place } = layOutStamp(stamp, shape, size)
  const percent = (length: number, whole: number) => Math.round((length / whole) * 100)
  return (
    <MovableBox
      label={t('pdfTools.add-stamps.stamp', 'Stamp')}
      box={place}
      shape={shape}
      isSelected
      onSelect={() => {}}
      keepsAspect
      onChange={({ x, y, width }) =>
        onChange({
          x: percent(x, shape.width),
          y: percent(y, shape.height),
          width: percent(width, shape.width),
        })
      }
    >
      {({ x, y, width, height }) => {
        if (stamp.mode === 'image')
          return picture && <image href={picture.url} {...{ x, y, width, height }} />
        // Text width and padding count in multiples of the font size: a box 200 wide with a sum of
        // 5 gives size 40.
        const fontSize = width / (size.textWidth + 2 * stampPadding)
        // A stroke straddles its path, so the rectangle is inset by half a line. With size 40 the
        // line is 4, the inset 2.
        const line = fontSize * 0.1
        return (
          <>
            <rect
              x={x + line / 2}
              y={y + line / 2}
              width={width - line}
              height={height - line}
              fill="none"
              stroke={stamp.color}
              strokeWidth={line}
            />
            <text
              x={x + stampPadding * fontSize}
              y={y + stampBaseline * fontSize}
              fontFamily={font}
              fontWeight={700}
              fontSize={fontSize}
              fill={stamp.color}
            >
              {stamp.text}
            </text>
          </>
        )
      }}
    </MovableBox>
  )
}

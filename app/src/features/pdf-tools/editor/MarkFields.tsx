/*
 * Offers the settings of the selected mark and reports each change as a whole new mark. The group
 * passed along joins the mark's id with the kind of setting, so typing in one text is one step to
 * undo, but a new color after it is another. Changes of text or font size go through `fitText`,
 * since the box must grow and shrink with the letters.
 */
import { lineHeight, type Mark } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { TextArea } from '@/shared/components'
import { RangeSlider } from '@/shared/components/RangeSlider'
import { ColorField } from '../shell/ColorField'
import { inkColors } from './markColors'
import { measureText } from './measureText'

interface MarkFieldsProps {
  mark: Mark
  /** Changes of the same `group` are taken back together. */
  onChange: (mark: Mark, group: string) => void
}

/** A text is as large as its letters. */
export const fitText = <Text extends { text: string; size: number }>(mark: Text) => ({
  ...mark,
  width: Math.max(measureText(mark.text) * mark.size, mark.size / 2),
  height: mark.text.split('\n').length * lineHeight * mark.size,
})

/** What can be said of the chosen mark. */
export function MarkFields({ mark, onChange }: MarkFieldsProps) {
  const { t } = useTranslation()
  // These two have neither color nor thickness to set. Past this line every mark has a color.
  if (mark.kind === 'picture' || mark.kind === 'cover') return null
  const isText = mark.kind === 'text'
  // One slider serves both, with 5 to 96 for letters and 1 to 40 for lines. Rounding is for
  // display and leaves the mark as it is.
  const size = isText ? mark.size : mark.thickness
  return (
    <>
      {isText && (
        <TextArea
          // Each text begins with the cursor in it.
          key={mark.id}
          autoFocus
          label={t('pdfTools.edit-pdf.text', 'Text')}
          value={mark.text}
          onChange={(text) => onChange(fitText({ ...mark, text }), `${mark.id} text`)}
        />
      )}
      <ColorField
        label={t('pdfTools.watermark.color', 'Color')}
        option={{ palette: inkColors }}
        value={mark.color}
        onChange={(color) => onChange({ ...mark, color }, `${mark.id} color`)}
      />
      <RangeSlider
        label={isText ? t('pdfTools.fontSize', 'Font size') : t('pdfTools.edit-pdf.thickness', 'Thickness')}
        min={isText ? 5 : 1}
        max={isText ? 96 : 40}
        value={Math.round(size)}
        text={`${Math.round(size)} pt`}
        onChange={(value) =>
          onChange(
            isText ? fitText({ ...mark, size: value }) : { ...mark, thickness: value },
            `${mark.id} size`,
          )
        }
      />
    </>
  )
}

/*
 * Lets one pick a line's color from a row of swatches, each labelled with its name for screen
 * readers.
 */
import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { lineColors, useLineTexts } from './lineTexts'
import './ColorChoice.css'

interface ColorChoiceProps {
  value: string
  onChange: (color: string) => void
}

export function ColorChoice({ value, onChange }: ColorChoiceProps) {
  const { t } = useTranslation()
  const { colorName } = useLineTexts()
  // Compared in capitals, so '#ffffff' matches '#FFFFFF' in the list.
  const present = value.toUpperCase()
  // A color outside the usual ones is put in front; otherwise no segment would match the present
  // value.
  const colors = lineColors.some((color) => color === present) ? lineColors : [present, ...lineColors]
  return (
    <Segmented
      className="line-colors"
      label={t('frameLineComposer.color', 'Color')}
      value={present}
      onChange={onChange}
      segments={colors.map((color) => ({
        value: color,
        label: <span style={{ background: color }} role="img" aria-label={colorName(color)} />,
      }))}
    />
  )
}

/*
 * Offers a palette as buttons beside a free colour input, both reporting through the same
 * onChange. The parent holds the value; letter case is ignored when marking the pressed button, so
 * #FF0000 matches #ff0000.
 */
import type { ToolOption } from '@/data/pdf-tools'
import { ColorInput } from '@/shared/components/ColorInput'
import './ColorField.css'

interface ColorFieldProps {
  label: string
  /**
   * Only the palette is asked for, so a caller can pass one without building a whole tool option.
   */
  option: Pick<Extract<ToolOption, { kind: 'color' }>, 'palette'>
  value: string
  onChange: (color: string) => void
}

/** A few colours that suit, and any other. */
export const ColorField = ({ label, option, value, onChange }: ColorFieldProps) => (
  <fieldset className="pdf-colors">
    <legend className="sr-only">{label}</legend>
    {option.palette.map((color) => (
      <button
        key={color}
        type="button"
        aria-label={color}
        aria-pressed={color.toLowerCase() === value.toLowerCase()}
        style={{ background: color }}
        onClick={() => onChange(color)}
      />
    ))}
    <ColorInput label={label} value={value} onChange={onChange} />
  </fieldset>
)

import './ColorInput.css'

interface ColorInputProps {
  label: string
  /** "#336699" */
  value: string
  onChange: (color: string) => void
}

export const ColorInput = ({ label, value, onChange }: ColorInputProps) => (
  <input
    type="color"
    className="ui-color-input"
    aria-label={label}
    value={value}
    onChange={({ target }) => onChange(target.value)}
  />
)

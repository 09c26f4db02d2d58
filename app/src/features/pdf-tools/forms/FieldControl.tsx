/*
 * Picks a control by the kind of a form field and translates between it and the list of strings
 * that every kind shares. Nothing is stored here: each change reports the whole new list.
 */
import { fitField } from '@/data/pdf-tools'
import { useTranslation } from '@/i18n'
import { Checkbox, Select, TextArea, TextField } from '@/shared/components'
import type { FormField } from './readFields'

interface FieldControlProps {
  field: FormField
  values: readonly string[]
  onChange: (values: readonly string[]) => void
}

/** A field of a PDF as one of the application. */
export function FieldControl({ field, values, onChange }: FieldControlProps) {
  const { t } = useTranslation()
  const { label, kind, options, maxLength } = field
  // Kinds with a single value use the first entry, and an empty list shows as an empty text.
  const [first = ''] = values
  if (kind === 'text') {
    return (
      <TextField label={label} value={first} onChange={(text) => onChange([fitField(text, maxLength)])} />
    )
  }
  if (kind === 'area') return <TextArea label={label} value={first} onChange={(text) => onChange([text])} />
  // Ticked means that the list holds anything at all. Ticking reports the field's own value, or
  // "Yes" if it names none.
  if (kind === 'check') {
    return (
      <Checkbox
        checked={values.length > 0}
        onChange={(isChecked) => onChange(isChecked ? [options[0]?.value ?? 'Yes'] : [])}
      >
        {label}
      </Checkbox>
    )
  }
  // The added first option has an empty value, which is reported as an empty list.
  if (kind === 'choice') {
    return (
      <Select
        label={label}
        value={first}
        onChange={(value) => onChange(value ? [value] : [])}
        options={[{ value: '', label: t('pdfTools.form-filler.none', 'None') }, ...options]}
      />
    )
  }
  // What remains is a list with several choices, kept in the order they were ticked.
  return (
    <fieldset className="grid gap-2">
      <legend>{label}</legend>
      {options.map((option) => (
        <Checkbox
          key={option.value}
          checked={values.includes(option.value)}
          onChange={(isChecked) =>
            onChange(isChecked ? [...values, option.value] : values.filter((value) => value !== option.value))
          }
        >
          {option.label}
        </Checkbox>
      ))}
    </fieldset>
  )
}

import { useState } from 'react'
import { type LocationField, labelOf } from '@/data/preproduction/locations'
import { useTranslation } from '@/i18n'
import { TextArea, TextField } from '@/shared/components'

interface DetailInputProps {
  field: LocationField
  value: string | undefined
  /** What the place around the set says; a set without words of its own shares them. */
  inherited?: string
  readOnly?: boolean
  onSave: (value: string) => void
}

/** Saved when the field is left; what comes from elsewhere meanwhile shows unless somebody types. */
export function DetailInput({ field, value = '', inherited, readOnly, onSave }: DetailInputProps) {
  const { t } = useTranslation()
  const [draft, setDraft] = useState<string | null>(null)
  const props = {
    label: labelOf(field, t),
    value: draft ?? value,
    onChange: setDraft,
    disabled: readOnly,
    autoComplete: 'off',
    placeholder:
      field.isInherited && inherited
        ? t('locations.inherited', 'Inherited: {value}', { value: inherited })
        : undefined,
    onBlur: () => {
      if (draft !== null && draft !== value) onSave(draft)
      setDraft(null)
    },
  }
  return field.type === 'textarea' ? (
    <TextArea className="whole" rows={3} {...props} />
  ) : (
    <TextField {...props} />
  )
}

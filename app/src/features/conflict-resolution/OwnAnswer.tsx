import { useTranslation } from '@/i18n'
import { TextArea, TextField } from '@/shared/components'
import type { FieldForm } from './choices'

interface OwnAnswerProps {
  form: FieldForm
  name: string
  typed: string
  isValid: boolean
  /** False for whoever came by keyboard: they are still among the choices. */
  takesFocus: boolean
  onChange: (typed: string) => void
}

/** The field behind "Edit Manually". */
export function OwnAnswer({ form, name, typed, isValid, takesFocus, onChange }: OwnAnswerProps) {
  const { t } = useTranslation()
  const field = {
    'aria-label': name,
    value: typed,
    onChange,
    autoFocus: takesFocus,
    error: isValid ? undefined : t('sync.conflict.needsValue', 'Enter a value that can stand here'),
    className: 'conflict-own',
  }
  return form === 'lines' ? (
    <TextArea {...field} />
  ) : (
    <TextField {...field} inputMode={form === 'number' ? 'decimal' : undefined} />
  )
}

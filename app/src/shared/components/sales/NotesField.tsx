/*
 * Renders a text area for internal notes that cuts its text at 4000 characters and counts them
 * beside the label.
 */
import { useTranslation } from '@/i18n'
import { TextArea } from '..'

const longest = 4000

interface NotesFieldProps {
  value: string | null | undefined
  onChange: (value: string) => void
  disabled?: boolean
}

/** What people note for themselves on a paper that they write. */
export function NotesField({ value, onChange, disabled }: NotesFieldProps) {
  const { t } = useTranslation()
  // A missing note counts as 0 and reads 0/4000. Both length and slice count UTF-16 units, so
  // counter and limit agree.
  const counter = t('invoices.editor.notes.counter', '{len}/{max}', { len: value?.length ?? 0, max: longest })
  return (
    <TextArea
      label={t('invoices.editor.notes.heading', 'Internal notes')}
      labelEnd={counter}
      placeholder={t('invoices.editor.notes.placeholder', 'Internal note (not printed on the invoice)')}
      value={value}
      disabled={disabled}
      onChange={(text) => onChange(text.slice(0, longest))}
    />
  )
}

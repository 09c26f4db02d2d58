import { type ReactNode, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { FormDialog } from './FormDialog'
import { TextField } from './TextField'

interface PromptModalProps {
  isOpen: boolean
  title: ReactNode
  message?: ReactNode
  label?: string
  placeholder?: string
  initialValue?: string
  confirmText?: string
  /** Answers what is wrong with the text, or nothing. */
  validate?: (value: string) => string | undefined
  /** Gets the text without blanks around it; an empty one can't be sent. */
  onConfirm: (value: string) => void
  onCancel: () => void
}

/** Asks for one line of text. */
export function PromptModal(props: PromptModalProps) {
  // A new form for each opening, so that an earlier text never comes back.
  return props.isOpen ? <Form {...props} /> : null
}

function Form({
  title,
  message,
  label,
  placeholder,
  initialValue = '',
  confirmText,
  validate,
  onConfirm,
  onCancel,
}: PromptModalProps) {
  const { t } = useTranslation()
  const isConfirmed = useRef(false)
  const form = useDraft(
    { text: initialValue },
    {
      name: null,
      check: ({ text }) => ({
        text: text.trim() ? validate?.(text.trim()) : t('ui.prompt.empty', 'Enter a text.'),
      }),
      save: (_, { text }) => {
        isConfirmed.current = true
        onConfirm(text.trim())
      },
    },
  )
  return (
    <FormDialog
      form={form}
      action={confirmText}
      title={title}
      description={message}
      width={440}
      onClose={() => !isConfirmed.current && onCancel()}
    >
      <TextField
        label={label}
        aria-label={label ? undefined : String(title)}
        placeholder={placeholder}
        {...form.field('text')}
        autoComplete="off"
      />
    </FormDialog>
  )
}

import { type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from './Button'
import { Dialog } from './Dialog'
import { TextField } from './TextField'

interface PromptModalProps {
  isOpen: boolean
  title: ReactNode
  message?: ReactNode
  label?: string
  placeholder?: string
  initialValue?: string
  confirmText?: string
  cancelText?: string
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
  cancelText,
  validate,
  onConfirm,
  onCancel,
}: PromptModalProps) {
  const { t } = useTranslation()
  const [value, setValue] = useState(initialValue)
  const [tried, setTried] = useState(false)
  const text = value.trim()
  const problem = text ? validate?.(text) : t('ui.prompt.empty', 'Enter a text.')
  return (
    <Dialog
      isOpen
      onClose={onCancel}
      title={title}
      description={message}
      width={440}
      keepOpenOutside={value !== initialValue}
      onSubmit={() => (problem ? setTried(true) : onConfirm(text))}
      actions={
        <>
          <Button onClick={onCancel}>{cancelText ?? t('ui.cancel', 'Cancel')}</Button>
          <Button type="submit" variant="primary">
            {confirmText ?? t('ui.save', 'Save')}
          </Button>
        </>
      }
    >
      <TextField
        label={label}
        aria-label={label ? undefined : String(title)}
        placeholder={placeholder}
        value={value}
        onChange={setValue}
        error={tried && problem}
        autoComplete="off"
      />
    </Dialog>
  )
}

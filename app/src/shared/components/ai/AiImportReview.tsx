import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Checkbox } from '../Checkbox'
import { FormDialog } from '../FormDialog'
import './AiImportReview.css'

export interface ReviewedImport {
  id: string
  title: string
  details: string
  amount?: string | undefined
  /** Something like the entry is here already: it is only taken over by hand. */
  isDouble: boolean
  /** Why the entry can't be taken over. */
  problem?: string | false
}

interface AiImportReviewProps {
  entries: readonly ReviewedImport[]
  /** What becomes of the entries, such as "Make drafts". */
  action: string
  /** What people should look for, and what becomes of entries that they leave out. */
  text?: string | undefined
  /** Called with the ids of the chosen entries. */
  onTake: (ids: readonly string[]) => Promise<void>
  onClose: () => void
}

/** Lets people choose what they take over of an assistant's reading. What they leave out goes on waiting. */
export function AiImportReview({ entries, action, text, onTake, onClose }: AiImportReviewProps) {
  const { t } = useTranslation()
  const [chosen, setChosen] = useState(
    () => new Set(entries.flatMap(({ id, isDouble, problem }) => (isDouble || problem ? [] : id))),
  )
  const [isSaving, setIsSaving] = useState(false)
  const choose = (id: string, isWanted: boolean) => {
    const next = new Set(chosen)
    if (isWanted) next.add(id)
    else next.delete(id)
    setChosen(next)
  }
  return (
    <FormDialog
      title={t('aiImports.title', 'Read by your assistant')}
      action={action}
      form={{
        isChanged: false,
        isSaving,
        async submit() {
          setIsSaving(true)
          await onTake([...chosen]).finally(() => setIsSaving(false))
          return true
        },
      }}
      disabledReason={chosen.size ? undefined : t('aiImports.choose', 'Choose what is right.')}
      onClose={onClose}
    >
      <p className="muted">
        {text ??
          t(
            'aiImports.text',
            'Compare it with the paper: assistants misread. What you leave out goes on waiting.',
          )}
      </p>
      <ul className="ai-imports">
        {entries.map(({ id, title, details, amount, isDouble, problem }) => (
          <li key={id}>
            <Checkbox
              disabled={!!problem}
              checked={chosen.has(id)}
              onChange={(isWanted) => choose(id, isWanted)}
            >
              <span className="grow">
                <b className="clip">{title}</b>
                <small className="muted clip">
                  {problem || (isDouble ? t('aiImports.double', 'Is in the list already') : details)}
                </small>
              </span>
              {amount && <b>{amount}</b>}
            </Checkbox>
          </li>
        ))}
      </ul>
    </FormDialog>
  )
}

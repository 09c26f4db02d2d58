import { Trash2 } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { useArmedAction } from '@/shared/hooks/ui/useArmedAction'
import { classNames } from '@/shared/utils/classNames'
import { Tooltip } from './Tooltip'

interface DeleteButtonProps {
  /** Names what goes, such as "Delete V-Mount 98 Wh". */
  label: string
  /** Runs at the second press; a toast should offer Undo. */
  onDelete: () => void
  size?: 'md' | 'sm'
  disabled?: boolean
}

/** Deletes from a list: the first press turns it into "Delete?" for three seconds, the second deletes. */
export function DeleteButton({ label, onDelete, size = 'md', disabled }: DeleteButtonProps) {
  const { t } = useTranslation()
  const { isArmed, press, disarm } = useArmedAction(onDelete)
  return (
    <Tooltip content={label}>
      <button
        type="button"
        data-edits
        className={classNames('ui-button', isArmed ? 'danger' : 'quiet icon', size === 'sm' && 'sm')}
        aria-label={isArmed ? undefined : label}
        disabled={disabled}
        onClick={press}
        onBlur={disarm}
      >
        {isArmed ? t('ui.delete.sure', 'Delete?') : <Trash2 />}
      </button>
    </Tooltip>
  )
}

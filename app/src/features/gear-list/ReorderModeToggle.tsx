/*
 * A button that shows whether reorder mode is on and asks its parent to switch it, without any
 * state of its own.
 */
import { ArrowUpDown } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import './ReorderModeToggle.css'

interface ReorderModeToggleProps {
  active: boolean
  /**
   * Receives the wanted state, not the current one: a click while active calls it with false.
   */
  onToggle: (active: boolean) => void
  disabled?: boolean
}

/** Hides the rows, so that whole categories can be put in order. */
export function ReorderModeToggle({ active, onToggle, disabled = false }: ReorderModeToggleProps) {
  const { t } = useTranslation()
  // Names what a click will do, for the tooltip and screen readers alike.
  const title = active
    ? t('temporaryItems.viewToggle.reorderModeOnTitle', 'Exit reorder mode and show items again')
    : t(
        'temporaryItems.viewToggle.reorderModeOffTitle',
        'Hide all items so categories can be reordered faster',
      )
  return (
    <Button
      data-edits
      className="reorder"
      icon={ArrowUpDown}
      aria-pressed={active}
      aria-label={title}
      title={title}
      disabled={disabled}
      onClick={() => onToggle(!active)}
    >
      <span>{t('temporaryItems.viewToggle.reorderMode', 'Reorder')}</span>
    </Button>
  )
}

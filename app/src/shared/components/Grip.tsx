import { GripVertical } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import './Grip.css'

interface GripProps extends ComponentProps<'button'> {
  /** Name of what the grip moves, where the entry around it doesn't say that. */
  of?: string
}

/** The handle of a `SortableItem`, which gives it its `listeners`. */
export function Grip({ of, className, ...rest }: GripProps) {
  const { t } = useTranslation()
  const label = t('common.dragToReorder', 'Drag to reorder')
  return (
    <button
      type="button"
      data-edits
      className={classNames('ui-grip', className)}
      aria-label={of ? `${label}: ${of}` : label}
      {...rest}
    >
      <GripVertical />
    </button>
  )
}

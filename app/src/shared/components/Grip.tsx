import { GripVertical } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import './Grip.css'

interface GripProps extends ComponentProps<'button'> {
  /** What it moves, where that is not said by the entry around it. */
  of?: string
}

/** The handle of a `SortableItem`, which gives it its `listeners`. */
export function Grip({ of, className, ...rest }: GripProps) {
  const { t } = useTranslation()
  const label = t('common.dragToReorder', 'Drag to reorder')
  return (
    <button
      type="button"
      className={classNames('ui-grip', className)}
      aria-label={of ? `${label}: ${of}` : label}
      {...rest}
    >
      <GripVertical />
    </button>
  )
}

import { useTranslation } from '@/i18n'
import { SortableItem } from '@/shared/components/SortableItem'
import { standInOf } from './lineEdits'

/** Where a line can be dropped into a group that has none. */
export function EmptyGroup({ id }: { id: string }) {
  const { t } = useTranslation()
  return (
    <li>
      <SortableItem id={standInOf(id)} disabled={{ draggable: true }}>
        {() => (
          <p className="empty-group muted">
            {t('subrentals.form.emptyGroup', 'Drag gear here, or press the plus.')}
          </p>
        )}
      </SortableItem>
    </li>
  )
}

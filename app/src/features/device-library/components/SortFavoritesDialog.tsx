import { sortFavoriteDevices } from '@/core/devices'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { SortableList } from '@/shared/components/SortableItem'
import { SortableOrderRow } from '@/shared/components/SortableOrderRow'
import { useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { useDeviceFavorites } from '../hooks/useDeviceFavorites'

/** Puts the favorites in order, by dragging or by keys. */
export function SortFavoritesDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const { devices } = useLibraryDevices()
  const { favoriteIds } = useDeviceFavorites()
  const byId = new Map(devices.map((device) => [device.id, device]))
  const favorites = [...favoriteIds].flatMap((id) => byId.get(id) ?? [])
  return (
    <Dialog
      isOpen
      savesAtOnce
      title={t('library.sortFavorites', 'Sort favorites')}
      onClose={onClose}
      actions={
        <Button variant="primary" onClick={onClose}>
          {t('common.done', 'Done')}
        </Button>
      }
    >
      <SortableList items={favorites} onReorder={(next) => sortFavoriteDevices(next.map(({ id }) => id))}>
        <div className="ui-card">
          {favorites.map(({ id, name }, place) => (
            <SortableOrderRow key={id} id={id} label={name} position={place + 1} />
          ))}
        </div>
      </SortableList>
    </Dialog>
  )
}

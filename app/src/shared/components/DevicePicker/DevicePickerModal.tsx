import { Star } from 'lucide-react'
import { useAppState } from '@/core/state'
import { categoryLabel, GEAR_DEPARTMENTS } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { DeviceName } from '../DeviceName'
import { PickerDialog } from '../PickerDialog'
import { Provider } from '../Provider'
import type { PickerFilter } from './pickerRows'
import { filterName, useSectionName } from './sectionNames'
import { type PickedDevice, usePicker } from './usePicker'

interface DevicePickerModalProps {
  /** Says the action; "Add from library" without one. */
  title?: string
  /** The word on the button that takes the chosen devices; "Add" without one. */
  confirmText?: string
  /** Only one device is wanted, and taken with the first press. */
  single?: boolean
  /** Called with the chosen devices, in the order in which they were chosen. The dialog does not close itself. */
  onPick: (devices: PickedDevice[]) => void
  onClose: () => void
}

/** Devices from the library and the user's own gear, with quantities. Open as long as it is mounted. */
export function DevicePickerModal({ title, onPick, ...dialog }: DevicePickerModalProps) {
  const { t } = useTranslation()
  const { picked, rows, isLoading, isFavorite, unitsOwned, toPicked } = usePicker()
  const sectionName = useSectionName()
  const ownsGear = useAppState(({ ownedGear }) => ownedGear.length > 0)
  const query = picked.query.trim()
  const filters: PickerFilter[] = [
    ...(ownsGear ? (['owned'] as const) : []),
    'favorites',
    ...GEAR_DEPARTMENTS.map(({ id }) => id),
  ]
  return (
    <PickerDialog
      {...dialog}
      title={title ?? t('devicePicker.title', 'Add from library')}
      searchLabel={t('devicePicker.search', 'Search devices')}
      listLabel={t('devicePicker.devices', 'Devices')}
      picked={picked}
      filters={filters.map((value) => ({ value, label: filterName(t, value) }))}
      rows={rows}
      sectionName={sectionName}
      onPick={(chosen) => onPick(chosen.map(({ entry, quantity }) => toPicked(entry, quantity)))}
      empty={
        isLoading
          ? t('devicePicker.loading', 'Loading the catalog…')
          : query
            ? t('devicePicker.nothingFound', 'No device is called “{query}”.', { query })
            : t('devicePicker.nothingHere', 'Nothing here yet.')
      }
    >
      {(device) => {
        const owned = unitsOwned(device)
        return (
          <>
            <span className="name">
              <DeviceName device={device} query={picked.query} />
              {isFavorite(device) && <Star aria-label={t('devicePicker.favorite', 'Favorite')} />}
            </span>
            {picked.query && (
              <span className="muted desk">
                {categoryLabel(t, device.subcategory || device.category || '')}
              </span>
            )}
            {owned > 0 && (
              <Provider name={t('devicePicker.owned', '{count} owned', { count: owned })} color={1} />
            )}
          </>
        )
      }}
    </PickerDialog>
  )
}

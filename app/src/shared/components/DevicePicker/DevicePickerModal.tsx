import './DevicePickerModal.css'
import { type KeyboardEvent, useId, useRef, useState } from 'react'
import { useAppState } from '@/core/state'
import { GEAR_DEPARTMENTS } from '@/data/devices'
import { useTranslation } from '@/i18n'
import type { LibraryItem } from '@/types'
import { Button } from '../Button'
import { Dialog } from '../Dialog'
import { Segmented } from '../Segmented'
import { SearchField } from '../TextField'
import { PickerList, type PickerListHandle } from './PickerList'
import type { PickerFilter } from './pickerRows'
import { filterName } from './sectionNames'
import { type PickedDevice, usePicker } from './usePicker'

interface DevicePickerModalProps {
  /** Says the action; "Add from library" without one. */
  title?: string
  /** The word on the button that takes the chosen devices; "Add" without one. */
  confirmText?: string
  /** One device, taken with the first press. */
  single?: boolean
  /** Gets what was chosen, in the order in which it was. The dialog does not close itself. */
  onPick: (devices: PickedDevice[]) => void
  onClose: () => void
}

/** Devices from the library and the user's own gear, with quantities. Open as long as it is mounted. */
export function DevicePickerModal({
  title,
  confirmText,
  single = false,
  onPick,
  onClose,
}: DevicePickerModalProps) {
  const { t, tPlural } = useTranslation()
  const picker = usePicker()
  const ownsGear = useAppState(({ ownedGear }) => ownedGear.length > 0)
  const listId = useId()
  const search = useRef<HTMLInputElement>(null)
  const list = useRef<PickerListHandle>(null)
  const [activeRow, setActiveRow] = useState<string | undefined>()

  const units = [...picker.chosen.values()].reduce((sum, { quantity }) => sum + quantity, 0)
  const filters: PickerFilter[] = [
    ...(picker.filter === 'chosen' ? (['chosen'] as const) : []),
    'all',
    ...(ownsGear ? (['owned'] as const) : []),
    'favorites',
    ...GEAR_DEPARTMENTS.map(({ id }) => id),
  ]
  const choose = (device: LibraryItem) => {
    if (single) onPick([picker.toPicked(device)])
    else picker.toggle(device)
  }
  const confirm = () => {
    if (units > 0)
      onPick([...picker.chosen.values()].map(({ device, quantity }) => picker.toPicked(device, quantity)))
  }
  const handleSearchKey = (event: KeyboardEvent<HTMLInputElement>) => {
    list.current?.handleKey(event)
    // The next name replaces this one.
    if (event.key === 'Enter' && event.defaultPrevented) event.currentTarget.select()
  }
  const handleConfirmKey = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return
    event.preventDefault()
    confirm()
  }

  return (
    <Dialog
      isOpen
      onClose={onClose}
      title={title ?? t('devicePicker.title', 'Add from library')}
      width={760}
      className="device-picker"
      initialFocus={search}
      summary={
        units > 0 ? (
          <Button variant="link" onClick={() => picker.setFilter('chosen')}>
            {tPlural('devicePicker.summary', units, {
              one: '{count} unit chosen',
              other: '{count} units chosen',
            })}
          </Button>
        ) : (
          !single && (
            <span className="desk">
              <kbd>↵</kbd> {t('devicePicker.chooseKey', 'choose')} <kbd>Ctrl ↵</kbd>{' '}
              {t('devicePicker.addKey', 'add')}
            </span>
          )
        )
      }
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          {!single && (
            <Button variant="primary" disabled={units === 0} onClick={confirm}>
              {confirmText ?? t('devicePicker.add', 'Add')}
            </Button>
          )}
        </>
      }
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: a shortcut for the button below */}
      <div className="contents" onKeyDown={handleConfirmKey}>
        <SearchField
          ref={search}
          role="combobox"
          aria-expanded="true"
          aria-haspopup="grid"
          aria-controls={listId}
          aria-activedescendant={activeRow}
          label={t('devicePicker.search', 'Search devices')}
          value={picker.query}
          onChange={picker.setQuery}
          onKeyDown={handleSearchKey}
        />
        <Segmented
          pills
          className="filters"
          label={t('devicePicker.filter', 'Show')}
          value={picker.filter}
          onChange={picker.setFilter}
          segments={filters.map((value) => ({
            value,
            label: filterName(t, value),
            ...(value === 'chosen' && { count: picker.chosen.size }),
          }))}
        />
        <PickerList
          ref={list}
          id={listId}
          label={t('devicePicker.devices', 'Devices')}
          picker={picker}
          single={single}
          onChoose={choose}
          onActiveChange={setActiveRow}
        />
        {picker.rows.length === 0 && (
          <p className="none secondary" role="status">
            {picker.isLoading
              ? t('devicePicker.loading', 'Loading the catalog…')
              : picker.query.trim()
                ? t('devicePicker.nothingFound', 'No device is called “{query}”.', {
                    query: picker.query.trim(),
                  })
                : t('devicePicker.nothingHere', 'Nothing here yet.')}
          </p>
        )}
      </div>
    </Dialog>
  )
}

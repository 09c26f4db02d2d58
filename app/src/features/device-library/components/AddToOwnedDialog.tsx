/*
 * Asks which of the given devices go to Owned Gear and adds the ticked ones. The state holds no
 * ticks, only the ids whose box was turned from its default, and that default depends on whether
 * the device is owned already. Adding happens as one step, whose changes go to the undo offer
 * before the dialog closes.
 */
import { useState } from 'react'
import { addOwnedGear, gearOfDevice } from '@/core/owned-gear'
import { inOneStep, offerUndo } from '@/core/records'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Dialog } from '@/shared/components'
import { useOwnedDevices } from '@/shared/hooks/device/useLibraryDevices'
import type { LibraryItem } from '@/types'

interface AddToOwnedDialogProps {
  devices: readonly LibraryItem[]
  onClose: () => void
}

/** What somebody has already stands first, and is added only when they say so. */
export function AddToOwnedDialog({ devices, onClose }: AddToOwnedDialogProps) {
  const { t, tPlural } = useTranslation()
  const { byDevice } = useOwnedDevices(devices)
  const [turned, setTurned] = useState<ReadonlySet<string>>(new Set())
  const isOwned = ({ id }: LibraryItem) => byDevice.has(id)
  // A new device that nobody touched gives false === false and is ticked. An owned one gives false
  // === true and stays unticked until a click puts it into turned.
  const isChosen = (device: LibraryItem) => turned.has(device.id) === isOwned(device)
  const chosen = devices.filter(isChosen)
  const toggle = (id: string) => {
    const next = new Set(turned)
    // delete tells whether the id was there, so a second click brings the default back. The set is
    // a copy, since React would skip the render for the same object.
    if (!next.delete(id)) next.add(id)
    setTurned(next)
  }
  const add = () => {
    const changes = inOneStep(() => void addOwnedGear(chosen.map(gearOfDevice)), { isAutomatic: true })
    offerUndo(
      tPlural('library.owned.done', chosen.length, {
        one: '{count} item added to Owned Gear',
        other: '{count} items added to Owned Gear',
      }),
      changes,
    )
    onClose()
  }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={440}
      title={t('library.owned.title', 'Add to Owned Gear')}
      onSubmit={() => chosen.length && add()}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabled={!chosen.length}>
            {t('library.project.add', 'Add')}
          </Button>
        </>
      }
    >
      {devices
        .toSorted((a, b) => Number(isOwned(b)) - Number(isOwned(a)))
        .map((device) => (
          <Checkbox key={device.id} checked={isChosen(device)} onChange={() => toggle(device.id)}>
            {device.name}{' '}
            {isOwned(device) && (
              <span className="muted">
                {t('library.owned.there', '{count} there already', { count: byDevice.get(device.id)?.units })}
              </span>
            )}
          </Checkbox>
        ))}
    </Dialog>
  )
}

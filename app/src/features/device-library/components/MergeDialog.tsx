import { useMemo, useState } from 'react'
import { categoryLabel } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Button, Combobox, Dialog } from '@/shared/components'
import { deviceSearchOf, useLibraryDevices } from '@/shared/hooks/device/useLibraryDevices'
import { showToast } from '@/shared/services/showToast'
import type { LibraryItem } from '@/types'
import { mergeDevice } from '../hooks/mergeDevice'
import { findDuplicates } from '../logic/mergeDevices'

interface MergeDialogProps {
  device: LibraryItem
  /** Called with the device that stays. */
  onMerged: (target: LibraryItem) => void
  onClose: () => void
}

/** Merges a person's own device with the one in the library that it turned out to be. */
export function MergeDialog({ device, onMerged, onClose }: MergeDialogProps) {
  const { t } = useTranslation()
  const { devices } = useLibraryDevices()
  const [likely] = useState(() => findDuplicates(device, devices, deviceSearchOf(devices).find))
  const candidates = useMemo(
    () => [...new Set([...likely, ...devices])].filter(({ id }) => id !== device.id),
    [likely, device, devices],
  )
  const [targetId, setTargetId] = useState<string | null>(likely[0]?.id ?? null)
  const target = candidates.find(({ id }) => id === targetId)

  const merge = () => {
    if (!target) return
    const undo = mergeDevice(device, target)
    showToast({
      message: t('library.merge.done', '{name} is now {target}', { name: device.name, target: target.name }),
      action: { label: t('common.undo', 'Undo'), onClick: undo },
    })
    onMerged(target)
  }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={480}
      title={t('library.merge.title', 'Merge {name}', { name: device.name })}
      description={t(
        'library.merge.description',
        'Gear lists and own gear will show the other device, and this one is removed.',
      )}
      onSubmit={merge}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          <Button variant="primary" type="submit" disabled={!target}>
            {t('library.merge.confirm', 'Merge')}
          </Button>
        </>
      }
    >
      <Combobox
        required
        label={t('library.merge.target', 'Is the same as')}
        placeholder={t('devicePicker.search', 'Search devices')}
        value={targetId}
        onChange={setTargetId}
        options={candidates.map(({ id, name, brand, category = '', subcategory, isStock }) => ({
          value: id,
          label: name,
          keywords: brand,
          detail: isStock ? categoryLabel(t, subcategory || category) : t('library.custom', 'Custom'),
        }))}
      />
    </Dialog>
  )
}

/*
 * Shows a button that opens a lazily loaded device picker and passes the picked devices on with
 * the id of the category. The only state kept here is whether the dialog is open; adding the
 * devices is left to the parent's callback.
 */
import { ListPlus } from 'lucide-react'
import { useState } from 'react'
import type { Translate } from '@/i18n'
import type { PickedDevice } from '@/shared/components/DevicePicker'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { usePreload } from '@/shared/hooks/ui/usePreload'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'

/**
 * A lazy component needs a default export, while the module exports the picker by name, hence the
 * mapping.
 */
const DevicePicker = lazyWithRetry(
  async () => ({ default: (await import('@/shared/components/DevicePicker')).DevicePickerModal }),
  { componentName: 'DevicePicker' },
)

interface AddDevicesButtonProps {
  categoryId: string
  onAddDevices: (categoryId: string, devices: PickedDevice[]) => void
  t: Translate
}

/** Adds several devices of the library in one go. */
export function AddDevicesButton({ categoryId, onAddDevices, t }: AddDevicesButtonProps) {
  // The dialog is mounted only while this is true, so state local to the picker starts afresh at
  // each opening.
  const [isOpen, setIsOpen] = useState(false)
  usePreload(DevicePicker)
  const label = t('categories.actions.addDevices', 'Add multiple')
  return (
    <>
      <button
        data-edits
        type="button"
        className="ui-button quiet sm multi"
        aria-label={label}
        title={label}
        data-testid={`add-devices-button-${categoryId}`}
        onClick={() => setIsOpen(true)}
      >
        <ListPlus />
        <span>{label}</span>
      </button>
      {isOpen && (
        <DialogOnDemand onClose={() => setIsOpen(false)}>
          <DevicePicker
            title={label}
            onClose={() => setIsOpen(false)}
            onPick={(devices) => {
              // Closes for a pick as well, since onPick alone changes nothing here.
              setIsOpen(false)
              onAddDevices(categoryId, devices)
            }}
          />
        </DialogOnDemand>
      )}
    </>
  )
}

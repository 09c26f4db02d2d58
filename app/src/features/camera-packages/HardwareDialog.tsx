import { usePreference } from '@/core/state'
import { hardwareFields, overridesHardware } from '@/data/auto-gear'
import { useTranslation } from '@/i18n'
import { Button, Dialog, ToggleSwitch } from '@/shared/components'
import { HardwareDefaultsFields } from '@/shared/components/HardwareDefaultsFields'
import type { CameraPackage, HardwareDefaults } from '@/types'
import type { ProjectCamera } from './projectCameras'
import type { PackageActions } from './usePackageActions'

interface HardwareDialogProps {
  camera: ProjectCamera
  actions: PackageActions
  onClose: () => void
}

const noDefaults: Partial<HardwareDefaults> = {}

/** The monitors and batteries that rules add for one camera: those of the settings, or its own. */
export function HardwareDialog({ camera, actions, onClose }: HardwareDialogProps) {
  const { t } = useTranslation()
  const ofAll = usePreference('autoGearHardwareDefaults', noDefaults)
  const { id, name, cameraPackage } = camera
  const own = overridesHardware(cameraPackage.powerPrefs) ? cameraPackage.powerPrefs : undefined
  const set = (powerPrefs: CameraPackage['powerPrefs']) =>
    actions.change(id, 'powerPrefs', ({ powerPrefs: _, ...before }) =>
      powerPrefs ? { ...before, powerPrefs } : before,
    )
  /** What an own choice leaves empty is built in, so it begins with all that holds now. */
  const beginOwn = () =>
    set({
      ...Object.fromEntries(hardwareFields.map((field) => [field, ofAll[field] ?? ''])),
      overrideHardwareDefaults: true,
    })
  return (
    <Dialog
      isOpen
      savesAtOnce
      title={t('cameraPackage.hardware.title', 'Standard devices')}
      description={t(
        'cameraPackage.hardware.text',
        'Auto Gear adds these to {name} where nobody chose a monitor or battery.',
        { name },
      )}
      onClose={onClose}
      actions={
        <Button variant="primary" onClick={onClose}>
          {t('cameraPackage.done', 'Done')}
        </Button>
      }
    >
      <ToggleSwitch
        label={t('cameraPackage.hardware.asInSettings', 'As in Settings')}
        checked={!own}
        onChange={() => (own ? set(undefined) : beginOwn())}
      />
      {own && (
        <HardwareDefaultsFields
          value={own}
          onChange={(fields) => set({ ...own, ...fields, overrideHardwareDefaults: true })}
        />
      )}
    </Dialog>
  )
}

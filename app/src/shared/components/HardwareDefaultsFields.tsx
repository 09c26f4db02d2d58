/*
 * Draws a combobox for each default device and reports a change one field at a time. The device
 * catalogue is split into lists by kind, and each field takes its options from one of them. The
 * component keeps no choice of its own: what it shows comes from `value`, and a pick goes out
 * through `onChange`.
 */
import { useMemo } from 'react'
import { buildDeviceOptionLists, builtInHardware, defaultBatteries } from '@/data/auto-gear'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { CatalogDevice, HardwareDefaults } from '@/types'
import { Combobox } from './Combobox'
import './HardwareDefaultsFields.css'

interface HardwareDefaultsFieldsProps {
  value: Partial<HardwareDefaults>
  /**
   * Gets only the field that changed, so the receiver has to merge it into the rest. A cleared
   * field arrives as an empty string, not as undefined.
   */
  onChange: (fields: Partial<HardwareDefaults>) => void
}

/**
 * With devices A and B, a chosen C gives C, A, B, while a chosen B leaves A, B without a
 * duplicate.
 */
const toOptions = (devices: readonly CatalogDevice[], chosen: string | undefined) => {
  const names = devices.map(({ name = '' }) => name)
  // A device that left the catalogue stays chosen.
  return (!chosen || names.includes(chosen) ? names : [chosen, ...names]).map((value) => ({
    value,
    label: value,
  }))
}

/** The devices that rules add where nobody chose any; empty fields have the one that is built in. */
export function HardwareDefaultsFields({ value, onChange }: HardwareDefaultsFieldsProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  // Splits the catalogue again only when it is another object, not on each render.
  const lists = useMemo(() => buildDeviceOptionLists(deviceCatalog), [deviceCatalog])
  const fields: [keyof HardwareDefaults, string, readonly CatalogDevice[]][] = [
    ['defaultSmallMonitor', t('autoGear.hardware.smallMonitor', 'Small monitor'), lists.smallMonitors],
    ['smallMonitorBattery', t('autoGear.hardware.smallBattery', 'Its battery'), lists.batteries],
    ['defaultLargeMonitor', t('autoGear.hardware.largeMonitor', 'Large monitor'), lists.largeMonitors],
    ['largeMonitorBattery', t('autoGear.hardware.largeBattery', 'Its battery'), lists.batteries],
    ['defaultFocusMonitor', t('autoGear.hardware.focusMonitor', 'Focus monitor'), lists.smallMonitors],
    ['defaultIosVideo', t('autoGear.hardware.iosVideo', 'Video for phones and tablets'), lists.videoDevices],
  ]
  return (
    <div className="hardware-defaults">
      {fields.map(([field, label, devices]) => (
        <Combobox
          key={field}
          label={label}
          placeholder={builtInHardware[field] || defaultBatteries[field as keyof typeof defaultBatteries]}
          value={value[field] || null}
          options={toOptions(devices, value[field])}
          onChange={(name) => onChange({ [field]: name ?? '' })}
        />
      ))}
    </div>
  )
}

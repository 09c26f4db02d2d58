/*
 * Offers the battery plate, the battery and the hot-swap plate of a camera package, and on request
 * the number of batteries. The package and its power figures come in as props, and each choice
 * goes out through `onChange` as just the field that changed, so the caller has to merge it. From
 * camera, plate, battery and current, `resolveBatteryOptions` works out which names fit, and these
 * names then narrow the device options that the fields show.
 */
import { type ReactNode, useMemo } from 'react'
import {
  findDevice,
  formatRuntime,
  type PowerSummary,
  resolveBatteryOptions,
  resolvePlate,
} from '@/data/devices'
import { useTranslation } from '@/i18n'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { CameraPackage } from '@/types'
import { DeviceSelectField, useDeviceOptions } from '../DeviceSelectField'
import type { FieldProps } from '../Field'
import { Select } from '../Select'
import { TextField } from '../TextField'

/**
 * All fields are optional: one that is absent was not changed, while `batteryCount: undefined`
 * clears the count.
 */
export type BatteryFields = Pick<
  Partial<CameraPackage>,
  'batteryPlate' | 'battery' | 'batteryHotswap' | 'batteryCount'
>

interface BatteryChoiceProps {
  cameraPackage: Partial<CameraPackage>
  /** Power figures of the same package. */
  summary: PowerSummary
  onChange: (fields: BatteryFields) => void
  /** Asks for the number of batteries too, where that is planned. */
  withCount?: boolean
  /** What the page adds to the field of a device. */
  fieldProps?: (
    field: 'batteryPlate' | 'battery' | 'batteryHotswap',
    label: string,
    labelEnd?: ReactNode,
  ) => Pick<FieldProps, 'labelEnd' | 'hint'>
}

/**
 * Used where the page adds nothing of its own. It passes `labelEnd` through, as the runtime beside
 * the battery's label would be lost otherwise.
 */
const plain: NonNullable<BatteryChoiceProps['fieldProps']> = (_field, _label, labelEnd) => ({ labelEnd })

/** Plate, battery and hot-swap plate as fields side by side: only what fits the camera and carries its current. */
export function BatteryChoice({
  cameraPackage,
  summary,
  onChange,
  withCount = false,
  fieldProps = plain,
}: BatteryChoiceProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { camera, batteryPlate, battery = '', batteryHotswap = '', batteryCount } = cameraPackage
  // The current drawn from the pins is part of the question, so a device added elsewhere in the
  // package can shorten the lists. `summary` is compared by identity: a caller that builds a new
  // one on each render has this worked out each time.
  const fitting = useMemo(
    () =>
      resolveBatteryOptions({
        devices: deviceCatalog,
        cameraName: camera,
        plateValue: batteryPlate,
        batteryName: battery,
        totalCurrentLow: summary.pins.current,
      }),
    [deviceCatalog, camera, batteryPlate, battery, summary],
  )
  const { plateOptions } = fitting
  // Whoever chose a plate sees that one.
  const carried = batteryPlate ? undefined : findDevice(deviceCatalog, 'batteries', battery)
  // The plate shown need not be stored in the package: with none chosen, it is worked out from the
  // camera and the chosen battery. Showing it does not call `onChange`.
  const plate = resolvePlate(findDevice(deviceCatalog, 'cameras', camera), batteryPlate, carried)
  // A plate outside the fitting ones is put in front, as the field could not show its value
  // otherwise: `B-Mount` with only `V-Mount` fitting gives both, `B-Mount` first. An empty plate
  // can get in this way too and is filtered out where the options are built.
  const plates = plateOptions.includes(plate) ? plateOptions : [plate, ...plateOptions]
  // The names that fit only filter here; order and labels are those of the device options. The
  // hot-swap plates below work alike.
  const batteries = useDeviceOptions('batteries').filter(({ value }) =>
    fitting.batteryOptions.includes(value),
  )
  const hotswaps = useDeviceOptions('batteryHotswaps').filter(({ value }) =>
    fitting.hotswapOptions.includes(value),
  )
  const none = t('cameraPackage.none', 'None')
  return (
    <>
      <Select
        label={t('cameraPackage.batteryPlate', 'Battery plate')}
        {...fieldProps('batteryPlate', t('cameraPackage.batteryPlate', 'Battery plate'))}
        value={plate || null}
        placeholder={none}
        options={plates.filter(Boolean).map((name) => ({ value: name, label: name }))}
        onChange={(name) => onChange({ batteryPlate: name })}
      />
      <DeviceSelectField
        data-tour="package-battery"
        label={t('cameraPackage.battery', 'Battery')}
        // On small screens the result is out of sight by now, and the runtime is what the choice is about.
        {...fieldProps(
          'battery',
          t('cameraPackage.battery', 'Battery'),
          summary.runtimeHours !== undefined && <b>{formatRuntime(summary.runtimeHours)}</b>,
        )}
        value={battery}
        options={batteries}
        noneLabel={none}
        onChange={(name) => onChange({ battery: name })}
      />
      <DeviceSelectField
        label={t('cameraPackage.batteryHotswap', 'Battery hot-swap')}
        {...fieldProps('batteryHotswap', t('cameraPackage.batteryHotswap', 'Battery hot-swap'))}
        value={batteryHotswap}
        options={hotswaps}
        noneLabel={none}
        onChange={(name) => onChange({ batteryHotswap: name })}
      />
      {withCount && (
        <TextField
          label={t('cameraPackage.batteryCount', 'Number of batteries')}
          inputMode="numeric"
          value={batteryCount === undefined ? '' : String(batteryCount)}
          placeholder={summary.batteriesNeeded === undefined ? '' : String(summary.batteriesNeeded)}
          suffix={
            batteryCount === undefined &&
            summary.batteriesNeeded !== undefined &&
            t('cameraPackage.forTheDay', 'for 10 h')
          }
          disabled={!battery}
          onChange={(text) => {
            // Keeps digits only and at most three of them: `12 pcs` becomes 12, and `1234` becomes
            // 123.
            const digits = text.replace(/\D/g, '').slice(0, 3)
            // The text is tested, not the number, so a typed 0 is kept as a count. An emptied
            // field gives undefined, which brings back the number needed as the placeholder.
            onChange({ batteryCount: digits ? Number(digits) : undefined })
          }}
        />
      )}
    </>
  )
}

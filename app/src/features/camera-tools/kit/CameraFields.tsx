import { memo, useMemo } from 'react'
import { catalogCameras, type SensorMode } from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { DeviceSelectField, useDeviceOptions } from '@/shared/components/DeviceSelectField'
import { useDeviceContext } from '@/shared/contexts/appContexts'

interface CameraFieldsProps {
  /** The camera's name in the catalogue, or "" for a sensor whose size is typed. */
  camera: string
  /** The name of the sensor mode. */
  mode: string
  /** A new camera comes with its first mode. */
  onChange: (camera: string, mode: SensorMode | undefined) => void
  /** Which cameras are offered; all that have sensor modes by themselves. */
  isOffered?: (name: string) => boolean
  noneLabel?: string
}

/** A camera of the catalogue with one of its sensor modes. Give it a callback that stays the same: its lists are long. */
export const CameraFields = memo(function CameraFields({
  camera,
  mode,
  onChange,
  isOffered,
  noneLabel,
}: CameraFieldsProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const all = useDeviceOptions('cameras')
  const cameras = catalogCameras(deviceCatalog)
  const options = useMemo(() => {
    const names = new Set(cameras.map(({ name }) => name))
    return all.filter(({ value }) => names.has(value) && (isOffered?.(value) ?? true))
  }, [all, cameras, isOffered])
  const modesOf = (name: string) => cameras.find((other) => other.name === name)?.sensorModes ?? []
  const modes = modesOf(camera)
  return (
    <>
      <DeviceSelectField
        label={t('cameraTools.camera', 'Camera')}
        noneLabel={noneLabel ?? t('cameraTools.typed', 'Typed')}
        value={camera}
        options={options}
        onChange={(name) => onChange(name, modesOf(name)[0])}
      />
      {camera && (
        <Select
          label={t('cameraTools.sensorMode', 'Sensor mode')}
          value={mode}
          // A link may name a mode that the catalogue doesn't have.
          options={(modes.some(({ name }) => name === mode) ? modes : [{ name: mode }, ...modes]).map(
            ({ name }) => ({ value: name, label: name }),
          )}
          onChange={(name) =>
            onChange(
              camera,
              modes.find((other) => other.name === name),
            )
          }
        />
      )}
    </>
  )
})

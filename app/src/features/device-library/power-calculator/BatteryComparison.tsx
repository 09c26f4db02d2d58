import { useMemo } from 'react'
import {
  deviceNumber,
  findDevice,
  formatRuntime,
  loadLevel,
  type PowerSummary,
  resolveBatteryOptions,
  verdictOf,
} from '@/data/devices'
import { useTranslation } from '@/i18n'
import { type Column, Table } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import type { CameraPackage } from '@/types'
import './BatteryComparison.css'

interface BatteryComparisonProps {
  cameraPackage: Partial<CameraPackage>
  power: PowerSummary
  onChoose: (battery: string) => void
}

interface BatteryRow {
  id: string
  capacity: number
  limit?: number
}

const dayLength = 10

/** How long each battery that fits the camera would last. */
export function BatteryComparison({ cameraPackage, power, onChoose }: BatteryComparisonProps) {
  const { t } = useTranslation()
  const { deviceCatalog } = useDeviceContext()
  const { camera, batteryPlate, battery } = cameraPackage
  const rows = useMemo((): BatteryRow[] => {
    const { batteryOptions } = resolveBatteryOptions({
      devices: deviceCatalog,
      cameraName: camera,
      plateValue: batteryPlate,
    })
    return batteryOptions
      .flatMap((name) => {
        const device = findDevice(deviceCatalog, 'batteries', name)
        const capacity = deviceNumber(device, 'capacity')
        return capacity ? [{ id: name, capacity, limit: deviceNumber(device, 'pinA') }] : []
      })
      .sort((a, b) => b.capacity - a.capacity || a.id.localeCompare(b.id))
  }, [deviceCatalog, camera, batteryPlate])
  if (!(power.totalWatts > 0) || !rows.length) return null

  const columns: Column<BatteryRow>[] = [
    { id: 'name', label: t('cameraPackage.battery', 'Battery'), render: ({ id }) => id },
    { id: 'capacity', label: 'Wh', isNumber: true, isExtra: true, render: ({ capacity }) => capacity },
    {
      id: 'runtime',
      label: t('powerSummary.metric.runtime', 'Runtime'),
      isNumber: true,
      render: ({ capacity }) => <b>{formatRuntime(capacity / power.totalWatts)}</b>,
    },
    {
      id: 'count',
      label: t('powerSummary.metric.batteryCount', 'Batteries (10h)'),
      isNumber: true,
      isExtra: true,
      render: ({ capacity }) => Math.ceil((dayLength * power.totalWatts) / capacity - 1e-9),
    },
    {
      id: 'pins',
      label: t('powerSummary.compatibility.pinsLabel', 'Pins'),
      render: ({ limit }) => {
        const level = loadLevel({ current: power.pins.current, limit })
        const tone = { near: 'text-warning', exceeded: 'text-error' }[level as string]
        return <span className={tone ?? 'text-quiet'}>{verdictOf(t, level)}</span>
      },
    },
  ]
  return (
    <section className="ui-card batteries">
      <h2>{t('powerCalculator.perBattery', 'Runtime per battery')}</h2>
      <div className="rows">
        <Table
          label={t('powerCalculator.perBattery', 'Runtime per battery')}
          columns={columns}
          rows={rows}
          currentId={battery}
          onOpen={({ id }) => onChoose(id)}
        />
      </div>
    </section>
  )
}

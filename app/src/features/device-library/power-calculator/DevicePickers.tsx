import { Plus } from 'lucide-react'
import { type FormEvent, useMemo, useState } from 'react'
import {
  buildCatalogOptions,
  categoryLabel,
  type DevicePower,
  deviceNumber,
  deviceTable,
  formatWatts,
  poweredTables,
} from '@/data/devices'
import { useTranslation } from '@/i18n'
import { Button, Combobox, TextField } from '@/shared/components'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { readQuantity } from '@/shared/utils/quantity'
import type { PowerCalculator } from './usePowerCalculatorState'
import './DevicePickers.css'

interface DeviceOption {
  value: string
  label: string
  detail?: string
  keywords: string
  name: string
  field: DevicePower['field']
}

/** Everything that a battery can feed, favourites of each kind first. */
function usePoweredDevices(): DeviceOption[] {
  const { t } = useTranslation()
  const { deviceCatalog, deviceLibrary } = useDeviceContext()
  const { favoriteIds } = deviceLibrary
  return useMemo(
    () =>
      Object.entries(poweredTables).flatMap(([field, tables]) =>
        tables.flatMap((path) => {
          const table = deviceTable(deviceCatalog, path)
          const category = categoryLabel(t, path.split('.')[0] ?? path)
          return buildCatalogOptions(table, favoriteIds).map(({ value: name, label }) => {
            const device = table[name]
            const watts = deviceNumber(device, 'powerDrawWatts')
            return {
              value: `${path}:${name}`,
              label: label.replace(/^★ /, ''),
              detail: watts === undefined ? undefined : `${formatWatts(watts)} W`,
              keywords: [category, device?.brand, ...(device?.aliases ?? [])].join(' '),
              name,
              field: field as DevicePower['field'],
            }
          })
        }),
      ),
    [deviceCatalog, favoriteIds, t],
  )
}

/** Adds a device of the library by name, or any other by what it draws. */
export function DevicePickers({ addDevice }: Pick<PowerCalculator, 'addDevice'>) {
  const { t } = useTranslation()
  const options = usePoweredDevices()
  const [name, setName] = useState('')
  const [watts, setWatts] = useState('')
  const draw = readQuantity(watts) ?? Number.NaN
  const isComplete = name.trim() !== '' && draw > 0 && draw < 10_000

  const addOwn = (event: FormEvent) => {
    event.preventDefault()
    if (!isComplete) return
    addDevice({ name: name.trim(), watts: draw })
    setName('')
    setWatts('')
  }
  return (
    <div className="pickers">
      <Combobox
        label={t('powerCalculator.addDevice', 'Add a device')}
        placeholder={t('powerCalculator.searchDevices', 'Camera, monitor, transmitter, motor …')}
        value={null}
        options={options}
        onChange={(value) => {
          const option = options.find((other) => other.value === value)
          if (option) addDevice({ name: option.name, field: option.field })
        }}
      />
      <form onSubmit={addOwn}>
        <TextField
          className="grow"
          label={t('powerCalculator.ownDevice', 'Something else')}
          placeholder={t('powerCalculator.ownName', 'Name')}
          value={name}
          onChange={setName}
        />
        <TextField
          className="watts"
          label={t('powerCalculator.ownWatts', 'Draw')}
          inputMode="decimal"
          suffix="W"
          value={watts}
          onChange={setWatts}
        />
        <Button type="submit" icon={Plus} disabled={!isComplete}>
          {t('powerCalculator.add', 'Add')}
        </Button>
      </form>
    </div>
  )
}

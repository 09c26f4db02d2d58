import { useMemo, useState } from 'react'
import { type DevicePower, type PowerSummary, packagePower, summarizePower } from '@/data/devices'
import type { BatteryFields } from '@/shared/components/power'
import { useDeviceContext } from '@/shared/contexts/appContexts'
import { generateId } from '@/shared/utils/generateId'
import type { CameraPackage, DeviceCatalog } from '@/types'

export interface CalculatorDevice {
  id: string
  name: string
  /** What a device of the catalogue is in a camera package; absent for a person's own. */
  field?: DevicePower['field']
  quantity: number
  /** What one unit draws; absent where nobody knows it. */
  watts?: number
  isEstimate?: boolean
}

interface AddedDevice {
  name: string
  field?: DevicePower['field']
  /** What the device draws, where the catalogue does not have it. */
  watts?: number
}

type Recording = Pick<CameraPackage, 'codec'>

/** The devices as a camera package, as far as one can hold them: the diagram and the batteries need it. */
function asPackage(devices: readonly CalculatorDevice[]): Partial<CameraPackage> {
  const first = (field: DevicePower['field']) => devices.find((device) => device.field === field)?.name
  const all = (field: DevicePower['field']) =>
    devices
      .filter((device) => device.field === field)
      .flatMap(({ name, quantity }) => new Array(quantity).fill(name) as string[])
  return {
    camera: first('camera'),
    monitor: first('monitor'),
    wirelessTransmitter: first('wirelessTransmitter'),
    distanceSensor: first('distanceSensor'),
    fizMotors: all('fizMotors'),
    fizControllers: all('fizControllers'),
  }
}

function drawOf({ name, field }: AddedDevice, recording: Recording, catalog: DeviceCatalog | null) {
  if (!field) return {}
  const isList = field === 'fizMotors' || field === 'fizControllers'
  const { devices } = packagePower({ ...recording, [field]: isList ? [name] : name }, catalog)
  // Devices with a battery of their own are none of this one's business.
  const { watts, isEstimate } = devices[0] ?? { watts: 0 }
  return { watts, isEstimate }
}

const withDevice = (devices: readonly CalculatorDevice[], added: AddedDevice): CalculatorDevice[] => {
  const known = devices.findIndex(({ name, field }) => name === added.name && field === added.field)
  const device = devices[known]
  return device
    ? devices.with(known, { ...device, quantity: device.quantity + 1 })
    : [...devices, { ...added, id: generateId(), quantity: 1 }]
}

/** What is on the calculator's table; nothing of it is kept. */
export function usePowerCalculatorState() {
  const { deviceCatalog } = useDeviceContext()
  const [chosen, setChosen] = useState<readonly CalculatorDevice[]>([])
  const [battery, setFields] = useState<BatteryFields>({})
  const [codec, setCodec] = useState('')

  const devices = useMemo(
    () =>
      chosen.map((device) =>
        device.field ? { ...device, ...drawOf(device, { codec }, deviceCatalog) } : device,
      ),
    [chosen, codec, deviceCatalog],
  )
  const cameraPackage = useMemo(() => ({ ...asPackage(chosen), ...battery, codec }), [chosen, battery, codec])
  const power = useMemo((): PowerSummary => {
    const totalWatts = devices.reduce((sum, { watts = 0, quantity }) => sum + watts * quantity, 0)
    const inPackage = packagePower(cameraPackage, deviceCatalog)
    const summary = summarizePower(cameraPackage, deviceCatalog, totalWatts - inPackage.totalWatts)
    const names = (isMeant: (device: CalculatorDevice) => unknown) =>
      devices.filter(isMeant).map(({ name }) => name)
    return {
      ...summary,
      unknownDraws: names(({ watts }) => watts === undefined),
      estimated: [
        ...names(({ isEstimate }) => isEstimate),
        ...summary.estimated.filter((name) => name === battery.battery),
      ],
    }
  }, [devices, cameraPackage, battery, deviceCatalog])

  return {
    devices,
    addDevice: (added: AddedDevice) => setChosen((before) => withDevice(before, added)),
    removeDevice: (id: string) => setChosen((before) => before.filter((device) => device.id !== id)),
    setQuantity: (id: string, quantity: number) =>
      setChosen((before) => before.map((device) => (device.id === id ? { ...device, quantity } : device))),
    battery,
    setBattery: (fields: BatteryFields) => setFields((before) => ({ ...before, ...fields })),
    codec,
    setCodec,
    cameraPackage,
    power,
    summary: {
      totalWatts: power.totalWatts,
      /** The runtime is absent without a battery or any draw. */
      estimatedRuntimeMin: power.runtimeHours && power.runtimeHours * 60,
      /** In A, when the battery is nearly empty: the most that goes through its pins. */
      peakDraw: power.pins.current,
    },
  }
}

export type PowerCalculator = ReturnType<typeof usePowerCalculatorState>

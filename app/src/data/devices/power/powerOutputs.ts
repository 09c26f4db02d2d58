import { ownValue } from '@/shared/utils/plain'
import { deviceValue } from '../deviceValue'
import { typesIn } from '../portTypes'

/**
 * What the devices on a camera can be powered from, by the mount of its battery. Outputs of 24 V come last: not every
 * device takes them.
 */
export function powerOutputs(camera: unknown, batteryMount: string): string[] {
  const listed = ownValue(deviceValue(camera, 'power'), 'powerDistributionOutputs')
  const outputs = Array.isArray(listed) ? listed : []
  const isHigh = (output: unknown) => Number.parseFloat(String(ownValue(output, 'voltage'))) > 18
  const low = typesIn(outputs.filter((output) => !isHigh(output)))
  // D-Tap sits on the battery, even where the catalogue names it among the camera's outputs.
  const hasDtap = batteryMount ? ['V-Mount', 'Gold-Mount'].includes(batteryMount) : low.includes('D-Tap')
  return [
    ...low.filter((type) => type !== 'D-Tap'),
    ...(hasDtap ? ['D-Tap'] : []),
    ...typesIn(outputs.filter(isHigh)),
  ]
}

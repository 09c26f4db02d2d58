import { measureText } from '@/data/camera-optics'
import { frontOf, lightColorOf } from '@/data/lighting'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import { getUserUnits } from '@/shared/utils/units'

/** A lamp of the plan, or several alike that no desk tells apart. */
export interface PatchRow {
  light: FloorPlanNode
  count: number
  channel: string
  device: string
  gel: string
  /** An egg crate. */
  hasGrid: boolean
  /** "5600 K" */
  color: string
  /** "230 cm" */
  height: string
  /** "1/101" */
  address: string
}

/** "230 cm", or in feet. */
export const heightText = (centimetres: number) =>
  getUserUnits() === 'metric'
    ? `${centimetres} cm`
    : measureText(centimetres * 10, 'imperial', { locale: 'en' })

/** "1/101": universe and address. */
const addressOf = ({ universe, address }: FloorPlanNode['properties']): string =>
  address ? [universe, address].filter((part) => part || part === 0).join('/') : ''

/** The lamp's name, with what is in front of it. */
export const lampName = ({ label, properties }: Pick<FloorPlanNode, 'label' | 'properties'>): string =>
  [properties.baseLight?.name, properties.modifier?.name].filter(Boolean).join(' + ') || label

/** All that a gaffer has to know of the lamps on a plan: by channel, then those without one by their names. */
export function patchListOf(lights: readonly FloorPlanNode[]): PatchRow[] {
  const rows = new Map<string, PatchRow>()
  for (const light of lights) {
    const { channel = '', heightCm } = light.properties
    const { gel, grid } = frontOf(light)
    const row = {
      channel: String(channel),
      device: lampName(light),
      gel,
      hasGrid: grid,
      color: lightColorOf(light),
      height: Number(heightCm) > 0 ? heightText(Number(heightCm)) : '',
      address: addressOf(light.properties),
    }
    const key = row.channel || row.address ? light.id : Object.values(row).join('|')
    const known = rows.get(key)
    if (known) known.count += 1
    else rows.set(key, { light, count: 1, ...row })
  }
  const byText = new Intl.Collator(undefined, { numeric: true }).compare
  return [...rows.values()].sort(
    (one, other) =>
      Number(!one.channel) - Number(!other.channel) ||
      byText(one.channel, other.channel) ||
      byText(one.device, other.device),
  )
}

import { classifyLightFixture } from '@/data/lighting'
import { patchListOf } from '@/data/preproduction/floorplan'
import type { FloorPlanNode } from '@/data/records/floorPlanNodes'
import type { Translate } from '@/i18n'
import { symbolName } from './symbolName'

export interface PatchTable {
  heads: string[]
  /** Each with a lamp whose symbol stands before its cells. */
  rows: { light: FloorPlanNode; cells: string[] }[]
}

/** The lamps of a plan, in words for the print: channel, device, gel, kelvin, height and address. */
export function patchTableOf(nodes: readonly FloorPlanNode[], t: Translate): PatchTable {
  const rows = patchListOf(nodes.filter(({ type }) => type === 'light'))
  return {
    heads: [
      t('plan.light.channel', 'Channel'),
      t('plan.device', 'Device'),
      t('plan.light.gel', 'Gel'),
      t('plan.kelvin', 'Kelvin'),
      t('plan.height', 'Height'),
      t('plan.light.address', 'Address'),
    ],
    rows: rows.map(({ light, count, channel, device, gel, hasGrid, color, height, address }) => {
      const name = device || symbolName(classifyLightFixture(light.properties).category, t)
      const front = [gel, hasGrid && t('plan.light.grid', 'Egg crate')].filter(Boolean).join(', ')
      return {
        light,
        cells: [channel, count > 1 ? `${count}× ${name}` : name, front, color, height, address],
      }
    }),
  }
}

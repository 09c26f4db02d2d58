import { z } from 'zod'
import { readCategory } from '@/data/devices/deviceLabels'
import { translate } from '@/i18n'
import { deviceSearchOf } from '@/shared/hooks/device/useLibraryDevices'
import type { LibraryItem } from '@/types'
import { ToolError } from '../account/ToolError'
import { defineTool } from '../defineTool'
import { readDevices } from '../records/devices'
import { cursor, nextCursor, pageOf } from '../records/pages'

const categoriesOf = ({ category, subcategory }: LibraryItem) => [category, subcategory]

/** The category that the assistant names. To answer nothing for an unknown one would say that there is no such device. */
function categoryOf(wanted: string, devices: readonly LibraryItem[]): string {
  const { category, subcategory = category } = readCategory(translate, wanted)
  const known = new Set(devices.flatMap(categoriesOf).filter(Boolean))
  if (known.has(subcategory)) return subcategory
  throw new ToolError('INVALID', `There is no category "${wanted}". There are: ${[...known].join(', ')}.`)
}

export default defineTool({
  title: 'Look up devices',
  description:
    'Finds cameras, lenses, lights and other devices of the built-in catalogue and of the user, with their data, such as power draw or close focus.',
  input: z.strictObject({
    text: z.string().min(1).max(200).describe('Its name, maker or kind'),
    category: z.string().optional().describe('Such as cameras, lenses, monitors, lights, batteries'),
    cursor,
  }),
  output: z.object({
    rows: z.array(
      z.object({
        id: z.string(),
        name: z.string(),
        brand: z.string().optional(),
        category: z.string().optional(),
        data: z.record(z.string(), z.unknown()),
      }),
    ),
    nextCursor,
  }),
  run: ({ text, category, cursor: start }, { account }) =>
    account.read(async () => {
      const devices = await readDevices()
      const wanted = category && categoryOf(category, devices)
      const found = deviceSearchOf(devices)
        .find(text)
        .filter((device) => !wanted || categoriesOf(device).includes(wanted))
      const { rows, ...more } = pageOf(found, start)
      return {
        ...more,
        rows: rows.map(({ id, name, brand, category: kind, attributes = [] }) => ({
          id,
          name,
          ...(brand && { brand }),
          ...(kind && { category: kind }),
          data: Object.fromEntries(
            attributes.map(({ displayName, name: key, value, unit }) => [
              displayName || key,
              unit && typeof value !== 'object' ? `${value} ${unit}` : value,
            ]),
          ),
        })),
      }
    }),
})

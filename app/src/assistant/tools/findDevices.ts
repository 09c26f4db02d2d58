import { z } from 'zod'
import { deviceSearchOf } from '@/shared/hooks/device/useLibraryDevices'
import { defineTool } from '../defineTool'
import { readDevices } from '../records/devices'
import { cursor, nextCursor, pageOf } from '../records/pages'

export default defineTool({
  title: 'Look up devices',
  description:
    'Finds cameras, lenses, lights and other devices of the built-in catalogue and of the user, with their data, such as power draw or close focus.',
  input: z.strictObject({
    text: z.string().min(1).max(200),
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
      const found = deviceSearchOf(await readDevices())
        .find(text)
        .filter((device) => !category || [device.category, device.subcategory].includes(category))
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

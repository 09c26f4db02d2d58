// buckets: where the server keeps files, what each place takes, and who may read and change them, in the names of its policies.
import { table } from '../code.mjs'
import { readSchema } from '../database.mjs'

export const needsDatabase = true

const megabyte = 1024 * 1024

export default async () => {
  const { buckets } = await readSchema()
  return table(
    ['Bucket', 'Takes', 'Read', 'Write'],
    buckets.map(({ name, isOpen, types, bytes, policies }) => {
      const allowedTo = (reads) => [
        ...new Set(
          (policies ?? [])
            .filter(({ command }) => command === 'ALL' || (command === 'SELECT') === reads)
            .map((policy) => policy.name),
        ),
      ]
      const kinds =
        types?.map((type) => type.replace(/^.*\//, '')).join(', ') ?? 'all but programs and web pages'
      return [
        `\`${name}\``,
        `${kinds}; ${bytes / megabyte} MB`,
        [...(isOpen ? ['whoever has the address'] : []), ...allowedTo(true)].join('; '),
        allowedTo(false).join('; '),
      ]
    }),
  )
}

import { isReportedCopy } from '@common/sourceLabel'
import type { Offload } from '@/data/records/offloads'

/**
 * The drive to which a path of a copy leads. It is one at most, or a single copy would count twice: a drive may be called
 * like a folder on another one, as like the production, and a name may have moved on to another drive. Of several drives
 * with one name the first is meant.
 */
export function driveOfPath<Drive extends { label: string }>(
  path: string,
  { id }: Pick<Offload, 'id'>,
  drives: readonly Drive[],
): Drive | undefined {
  if (isReportedCopy(id)) {
    // Another application writes paths of its own: "/Volumes/Shuttle/NIGHT/A001".
    const names = path.split(/[/\\]/)
    return names.flatMap((name) => drives.find(({ label }) => label === name) ?? [])[0]
  }
  // People may have given a drive a name with a stroke in it.
  const [longest] = drives
    .filter(({ label }) => path.startsWith(`${label}/`))
    .sort((a, b) => b.label.length - a.label.length)
  return longest
}

import type { FrameLine } from './frameLine'

/** Formats that people call by whole numbers; all others by their width to 1. */
const wholeNumbers = ['16:9', '9:16', '4:3', '3:4', '3:2', '2:3', '4:5', '5:4', '17:9']

const thousandths = (ratio: number) => Math.round(ratio * 1000) / 1000
const ratioOf = (name: string) => {
  const [width, height] = name.split(':').map(Number)
  return thousandths((width ?? 0) / (height ?? 1))
}

/** "16:9" for 1.778; undefined for 2.39. */
export const wholeRatio = (ratio: number | undefined): string | undefined =>
  ratio === undefined ? undefined : wholeNumbers.find((name) => ratioOf(name) === thousandths(ratio))

const number = String.raw`(\d+(?:[.,]\d*)?|[.,]\d+)`
const typedRatio = new RegExp(String.raw`^${number}(?:\s*[:x×/]\s*${number})?$`, 'i')

/** "2.39", "2,39", "2.39:1" or "16:9" as width to 1. Undefined for what is none; its limits are checked elsewhere. */
export function readAspectRatio(typed: string): number | undefined {
  const [, width, height = '1'] = typedRatio.exec(typed.trim()) ?? []
  if (!width) return undefined
  const ratio = Number(width.replace(',', '.')) / Number(height.replace(',', '.'))
  return Number.isFinite(ratio) ? Math.round(ratio * 1e4) / 1e4 : undefined
}

/** What stands beside a line: its name, or "2.39:1". */
export const lineLabel = ({ formatName, aspectRatio }: Pick<FrameLine, 'formatName' | 'aspectRatio'>) =>
  formatName || `${thousandths(aspectRatio ?? 0)}:1`

/** A line in another shape. A name that only said the old one gives way. */
export function withAspectRatio(line: FrameLine, aspectRatio: number): FrameLine {
  const isOwnName = line.formatName && line.formatName !== wholeRatio(line.aspectRatio)
  return { ...line, aspectRatio, formatName: isOwnName ? line.formatName : wholeRatio(aspectRatio) }
}

/** A line as large as it says itself; its shape follows, as a lens with this squeeze shows it. */
export function withOwnSize(line: FrameLine, squeeze: number): FrameLine {
  const { frameLineW: width, frameLineH: height } = line
  const sized = { ...line, aspectLock: false }
  if (!width || !height) return sized
  const ratio = Math.round((width / height) * squeeze * 1e4) / 1e4
  return withAspectRatio(sized, Math.min(10, Math.max(0.1, ratio)))
}

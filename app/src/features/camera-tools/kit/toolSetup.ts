import { getSetting, setSetting } from '@/shared/services/settings'
import { isNumber, isRecord } from '@/shared/utils/plain'

/** What a tool is set to: plain values, which its link and this device keep. JSON knows no Infinity. */
export interface ToolSetup<Setup extends object> {
  /** Under which this device keeps the last one. */
  key: string
  defaults: Setup
  /** Checks each field of a link or an older version, and keeps the default for what fails. */
  read: (stored: Readonly<Record<string, unknown>>) => Setup
}

const nameOf = ({ key }: { key: string }) => `cameraTools.${key}`

/** A slider changes a setup sixty times a second; it waits here until it rests. */
const unsaved = new Map<string, { tool: ToolSetup<never>; setup: object }>()

/** What differs from the defaults: links stay short, and follow newer defaults. */
export const changesOf = <Setup extends object>({ defaults }: ToolSetup<Setup>, setup: Setup) =>
  Object.fromEntries(
    Object.entries(setup).filter(
      ([name, value]) => JSON.stringify(value) !== JSON.stringify(defaults[name as keyof Setup]),
    ),
  )

export const noteSetup = <Setup extends object>(tool: ToolSetup<Setup>, setup: Setup): void =>
  void unsaved.set(nameOf(tool), { tool: tool as unknown as ToolSetup<never>, setup })

function unsavedOf(name: string): object | undefined {
  const noted = unsaved.get(name)
  return noted && changesOf(noted.tool, noted.setup as never)
}

export function saveSetup(tool: { key: string }): void {
  const name = nameOf(tool)
  const changes = unsavedOf(name)
  if (changes) setSetting(name, changes)
  unsaved.delete(name)
}

/** What this device used last; undefined for a tool that nobody changed yet. */
export function lastSetupOf<Setup extends object>(tool: ToolSetup<Setup>): Setup | undefined {
  // The hub is drawn before the tool that somebody leaves had time to save.
  const stored = unsavedOf(nameOf(tool)) ?? getSetting<unknown>(nameOf(tool), null)
  return isRecord(stored) ? tool.read(stored) : undefined
}

/** A number within its limits; null is a field that somebody emptied. */
export function numberOr<Fallback extends number | null>(
  fallback: Fallback,
  value: unknown,
  [min, max]: readonly [number, number],
): number | Fallback | null {
  if (value === null) return null
  return isNumber(value) && value >= min && value <= max ? value : fallback
}

export const oneOf = <Value>(options: readonly Value[], fallback: Value, value: unknown): Value =>
  options.includes(value as Value) ? (value as Value) : fallback

export const textOr = <Fallback extends string | null>(
  fallback: Fallback,
  value: unknown,
): string | Fallback => (typeof value === 'string' && value.length <= 200 ? value : fallback)

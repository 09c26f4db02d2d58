import type { AutoGearContext } from './autoGearContext'
import type { Catalog } from './deviceLookup'
import { resolveHardwareDefaults } from './hardwareDefaults'
import { mergePackages } from './packageContext'

/**
 * A context for each camera, with its own devices and standard devices in place of everybody's; the context itself where
 * nobody knows.
 */
export const byCamera = <Context extends Partial<AutoGearContext>>(
  context: Context,
  catalog: Catalog,
): Context[] =>
  context._packagesRaw?.map((entry) => ({
    ...context,
    ...mergePackages([entry], catalog),
    ...resolveHardwareDefaults(entry.powerPrefs, context.hardwareOfAll ?? context),
  })) ?? [context]

import type { SettingsSection } from '@/shared/contexts/registries'

const modules = import.meta.glob<{ settingsSections: SettingsSection[] }>(
  '../features/*/settingsSections.ts',
  { eager: true },
)

/** The sections of the settings, found in the features' folders. Fetched with the first page that lists them. */
export const settingsSections: readonly SettingsSection[] = Object.values(modules)
  .flatMap((module) => module.settingsSections)
  .sort((a, b) => a.order - b.order)

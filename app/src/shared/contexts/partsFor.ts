import type { SettingsPart, SettingsSection } from './registries'

/** The cards of a section that are there for somebody with an account, or without one. */
export const partsFor = (
  { parts = [], partsNeedAccount }: SettingsSection,
  isSignedIn: boolean,
): readonly SettingsPart[] =>
  isSignedIn ? parts : parts.filter(({ needsAccount }) => !partsNeedAccount && !needsAccount)

import { isRecord } from '@/shared/utils/plain'
import type { AppState } from '@/types'
import { migrateInsuranceSettings } from '../normalizers/insuranceSettings'
import type { Migration } from './index'

export const INSURANCE_SETTINGS_V2_VERSION = 10

export function migrateInsuranceSettingsV2({ projects }: AppState): Partial<AppState> {
  if (!Array.isArray(projects)) return {}
  return {
    projects: projects.map((project) =>
      isRecord(project?.settings?.insuranceSettings)
        ? {
            ...project,
            settings: {
              ...project.settings,
              insuranceSettings: migrateInsuranceSettings(project.settings.insuranceSettings),
            },
          }
        : project,
    ),
  }
}

/** Completes what projects say of their insurance. */
export default {
  version: INSURANCE_SETTINGS_V2_VERSION,
  migrate: migrateInsuranceSettingsV2,
} satisfies Migration

import { type BackendClient, loadBackendClient } from '@/data/backendClient'
import { reportError, reportWarn } from '@/shared/services/logger'
import { keepProfile, readKeptProfile } from './profileStore'
import {
  type ProfileRow,
  profileColumns,
  readProfileRow,
  type UserProfile,
  writeProfileRow,
} from './userProfile'

export interface PublicProfile {
  id: string
  displayName: string | null
  /** The address, known only to those who looked for it. */
  email: string | null
  photoURL: string | null
}

export interface UserPreferencesRow {
  theme: string | null
  sidebarCollapsed: boolean | null
  themeManuallySet: boolean | null
  showAutoBackups: boolean | null
  autoBackupRetentionHours: number | null
  undoToastEnabled: boolean | null
  undoToastDurationMs: number | null
  calendarRegion: string | null
  locale: string | null
  exportPreferences: { includeProjectNotes?: boolean; defaultFilenameFormat?: string } | null
  completedWalkthroughs: string[]
  tourProgress: unknown
  lastSyncedAt: string | null
}

interface Answer {
  data: unknown
  error: { message: string; code?: string } | null
}

const preferenceColumns =
  'id, theme, sidebar_collapsed, theme_manually_set, show_auto_backups, auto_backup_retention_hours, undo_toast_enabled, undo_toast_duration_ms, calendar_region, locale, export_preferences, completed_walkthroughs, tour_progress, updated_at'

const noAnswer: Answer = { data: null, error: null }

const toPublicProfile = (row: ProfileRow): PublicProfile => ({
  id: row.id as string,
  displayName: (row.display_name as string) || null,
  email: (row.email as string) || null,
  photoURL: (row.photo_url as string) || null,
})

function toPreferences(row: ProfileRow): UserPreferencesRow {
  const walkthroughs = Array.isArray(row.completed_walkthroughs) ? row.completed_walkthroughs : []
  return {
    theme: row.theme,
    sidebarCollapsed: row.sidebar_collapsed,
    themeManuallySet: row.theme_manually_set,
    showAutoBackups: row.show_auto_backups,
    autoBackupRetentionHours: row.auto_backup_retention_hours,
    undoToastEnabled: row.undo_toast_enabled,
    undoToastDurationMs: row.undo_toast_duration_ms,
    calendarRegion: row.calendar_region,
    locale: row.locale,
    exportPreferences: row.export_preferences,
    completedWalkthroughs: walkthroughs.filter((id) => typeof id === 'string' && id),
    tourProgress: row.tour_progress || null,
    lastSyncedAt: row.updated_at,
  } as UserPreferencesRow
}

export function createUserProfileService(loadClient: () => Promise<BackendClient | null>) {
  const ask = async (work: (client: BackendClient) => PromiseLike<Answer>): Promise<Answer> => {
    const client = await loadClient()
    return client ? work(client) : noAnswer
  }
  const report = (operation: string, message: string, error: unknown) =>
    reportError({ message, error, source: `userProfileService.${operation}` })

  return {
    async getUserProfile(uid: string | null | undefined): Promise<UserProfile | null> {
      if (!uid) return null
      const { data, error } = await ask((client) =>
        client.from('profiles').select(profileColumns).eq('id', uid).maybeSingle(),
      )
      if (error) report('getUserProfile', 'Error fetching user profile', error)
      return error ? null : readProfileRow(data as ProfileRow | null)
    },

    async updateProfileData(
      uid: string | null | undefined,
      updates: Partial<UserProfile>,
    ): Promise<UserProfile | null> {
      if (!uid) return null
      const { data, error } = await ask((client) =>
        client
          .from('profiles')
          .upsert(writeProfileRow(uid, updates), { onConflict: 'id' })
          .select(profileColumns)
          .single(),
      )
      if (!error) return readProfileRow(data as ProfileRow | null)
      report('updateProfileData', 'Error updating user profile', error)
      throw error
    },

    async getUserPreferences(uid: string | null | undefined): Promise<UserPreferencesRow | null> {
      if (!uid) return null
      const { data, error } = await ask((client) =>
        client.from('user_preferences').select(preferenceColumns).eq('id', uid).maybeSingle(),
      )
      if (!error) return data ? toPreferences(data as ProfileRow) : null
      const source = 'userProfileService.getUserPreferences'
      // Both codes say that the table is missing, the second in newer installations.
      if (error.code === '42P01' || error.code === 'PGRST205')
        reportWarn({ message: 'User preferences table not found, skipping cloud sync', source })
      else reportError({ message: 'Error fetching user preferences', error, source })
      return null
    },

    /** Answers the time of the row, by which devices know whether they have seen it. */
    async saveUserPreferences(uid: string, values: ProfileRow): Promise<string | null> {
      const row = { ...values, id: uid, updated_at: new Date().toISOString() }
      const { data, error } = await ask((client) =>
        client.from('user_preferences').upsert(row, { onConflict: 'id' }).select('updated_at').single(),
      )
      if (error) throw error
      return (data as ProfileRow | null)?.updated_at as string | null
    },

    async getPublicProfilesByIds(
      ids: readonly string[] | null | undefined,
    ): Promise<Record<string, Omit<PublicProfile, 'id'>>> {
      if (!ids?.length) return {}
      const { data, error } = await ask((client) =>
        client.rpc('get_public_profiles_by_ids', { user_ids: ids }),
      )
      if (error) report('getPublicProfilesByIds', 'Error fetching public profiles by IDs', error)
      if (error || !Array.isArray(data)) return {}
      return Object.fromEntries(
        data.map((row) => {
          const { id, ...profile } = toPublicProfile(row)
          return [id, profile]
        }),
      )
    },

    async searchUserByEmail(email: string | null | undefined): Promise<PublicProfile | null> {
      if (!email) return null
      const { data, error } = await ask((client) =>
        client.rpc('get_public_profile_by_email', { email_input: email.trim() }),
      )
      if (error) {
        report('searchUserByEmail', 'Error searching user by email', error)
        throw error
      }
      const row = Array.isArray(data) ? data[0] : data
      return row ? toPublicProfile(row) : null
    },

    async searchPublicProfiles(query: string | null | undefined): Promise<PublicProfile[]> {
      if (!query || query.length < 2) return []
      const { data, error } = await ask((client) =>
        client.rpc('search_public_profiles', { query_text: query.trim() }),
      )
      if (error) report('searchPublicProfiles', 'Error searching public profiles', error)
      return !error && Array.isArray(data) ? data.map(toPublicProfile) : []
    },
  }
}

export const userProfileService = createUserProfileService(loadBackendClient)

/** Shows the profile that this device knows, then what the server has. */
export async function loadProfile(uid: string): Promise<void> {
  await readKeptProfile(uid)
  const profile = await userProfileService.getUserProfile(uid)
  if (profile) keepProfile(profile)
}

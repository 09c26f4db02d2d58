import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { consentMirror, useCloudSyncConsent } from '@/data/auth'
import { userProfileService } from '@/data/user/userProfileService'
import { setLocale, useTranslation } from '@/i18n'
import { type ThemeChoice, useUiContext } from '@/shared/contexts/appContexts'
import { reportWarn } from '@/shared/services/logger'
import { getSetting, setSetting } from '@/shared/services/settings'

const themes: readonly unknown[] = ['light', 'dark', 'pink', 'system'] satisfies ThemeChoice[]
const seenKey = 'cloudPreferences.seen'
const takenThemeKey = 'cloudPreferences.theme'
const takenLocaleKey = 'cloudPreferences.locale'
const readLocale = () => getSetting<string | null>('locale', null)
const writeAfterMs = 2000

/** Brings the look of the application to the person's other devices. Draws nothing. */
export function CloudPreferences({ uid }: { uid: string }) {
  const ui = useUiContext()
  const { locale } = useTranslation()
  const { status: consent } = useCloudSyncConsent(uid)
  const [isRead, setIsRead] = useState(false)
  /** What the server has, as far as this device is concerned. */
  const known = useRef<string | null>(null)
  const values = JSON.stringify({
    theme: ui.theme,
    theme_manually_set: getSetting('themeManuallySet', false),
    sidebar_collapsed: ui.sidebarCollapsed,
    show_auto_backups: ui.showAutoBackups,
    auto_backup_retention_hours: ui.autoBackupRetentionHours,
    undo_toast_enabled: ui.undoToastEnabled,
    undo_toast_duration_ms: ui.undoToastDurationMs,
    calendar_region: ui.calendarRegion,
    export_preferences: ui.preferences.exportPreferences ?? null,
    // One that nobody chose is the browser's, and says nothing about other devices.
    locale: readLocale() ?? undefined,
  })

  const read = useEffectEvent(async () => {
    const row = await userProfileService.getUserPreferences(uid)
    if (row && row.lastSyncedAt !== getSetting<string | null>(seenKey, null)) {
      // A look that was chosen by hand on this device stays; one that came this way follows.
      const isOwnChoice =
        getSetting('themeManuallySet', false) && ui.theme !== getSetting<unknown>(takenThemeKey, null)
      if (!isOwnChoice && themes.includes(row.theme) && row.theme !== ui.theme) {
        setSetting(takenThemeKey, row.theme)
        ui.setTheme(row.theme as ThemeChoice)
      }
      if (typeof row.sidebarCollapsed === 'boolean') ui.setSidebarCollapsed(row.sidebarCollapsed)
      const isOwnLanguage = ![null, getSetting<unknown>(takenLocaleKey, null)].includes(readLocale())
      if (!isOwnLanguage && (row.locale === 'de' || row.locale === 'en')) {
        setSetting(takenLocaleKey, row.locale)
        await setLocale(row.locale)
      }
      setSetting(seenKey, row.lastSyncedAt)
    }
    // A row may hold nothing yet but whether somebody wants mails, or the look of a device without a chosen language.
    known.current = row?.theme && (row.locale || !readLocale()) ? null : ''
    setIsRead(true)
  })
  useEffect(() => {
    if (consent === 'granted') void read()
  }, [consent])

  // Whoever changes look or language chooses for this device, also what came from another.
  useEffect(() => {
    if (ui.theme !== getSetting<unknown>(takenThemeKey, null)) setSetting(takenThemeKey, null)
  }, [ui.theme])
  // biome-ignore lint/correctness/useExhaustiveDependencies: what is kept changes with the language
  useEffect(() => {
    if (readLocale() !== getSetting<unknown>(takenLocaleKey, null)) setSetting(takenLocaleKey, null)
  }, [locale])

  useEffect(() => {
    if (!isRead) return
    // What was just read needs no writing.
    known.current ??= values
    if (known.current === values) return
    const timer = setTimeout(() => {
      if (consentMirror.get().status !== 'granted') return
      userProfileService.saveUserPreferences(uid, JSON.parse(values)).then(
        (savedAt) => {
          known.current = values
          setSetting(seenKey, savedAt)
        },
        (error: unknown) =>
          // All preferences are sent each time, so the next change brings this one along.
          reportWarn({
            message: 'The preferences were not saved in the cloud',
            error,
            source: 'CloudPreferences',
          }),
      )
    }, writeAfterMs)
    return () => clearTimeout(timer)
  }, [uid, values, isRead])
  return null
}

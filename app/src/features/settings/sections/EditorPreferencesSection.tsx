/*
 * Edits three preferences of the planner: the item counts, the message after undo and redo, and
 * how long that message stays. It holds no state: values come in through `preferences`, and each
 * change goes out through `onPreferenceChange` with the key and the new value. The row for the
 * duration is there only while the message is on.
 */
import { Select, ToggleSwitch } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import type { PreferenceProps } from './SettingsPreferences'

/**
 * Shown as seconds and stored as milliseconds: 8 becomes 8000.
 */
const seconds = [2, 4, 8, 15]

export function EditorPreferencesSection({ t, preferences, onPreferenceChange }: PreferenceProps) {
  // The defaults apply to undefined alone, and 4000 matches the option of 4 seconds. The message
  // counts as on unless the value is exactly false, so null also means on. The switch stores the
  // result of `=== false`: on gives false, off gives true.
  const { showItemCounts, undoToastEnabled = true, undoToastDurationMs = 4000 } = preferences
  return (
    <SettingsCard
      id="editor"
      title={t('settings.preferences.editor.title', 'Editor Preferences')}
      text={t('settings.preferences.editor.description', 'Customize the behavior of the planner.')}
    >
      <div className="settings-row">
        <ToggleSwitch
          id="show-item-counts"
          label={t('settings.preferences.editor.showItemCounts', 'Show item counts in categories')}
          checked={showItemCounts}
          onChange={() => onPreferenceChange('showItemCounts', !showItemCounts)}
        />
      </div>
      <div className="settings-row">
        <ToggleSwitch
          label={t('settings.preferences.editor.undoToast', 'Show a message after undo and redo')}
          checked={undoToastEnabled !== false}
          onChange={() => onPreferenceChange('undoToastEnabled', undoToastEnabled === false)}
        />
      </div>
      {undoToastEnabled !== false && (
        <SettingsRow title={t('settings.preferences.editor.undoToastTime', 'How long it stays')}>
          <Select
            aria-label={t('settings.preferences.editor.undoToastTime', 'How long it stays')}
            value={Number(undoToastDurationMs)}
            onChange={(duration) => onPreferenceChange('undoToastDurationMs', duration)}
            options={seconds.map((count) => ({
              value: count * 1000,
              label: t('settings.preferences.editor.seconds', '{count} seconds', { count }),
            }))}
          />
        </SettingsRow>
      )}
    </SettingsCard>
  )
}

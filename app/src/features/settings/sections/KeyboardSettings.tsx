import { RotateCcw } from 'lucide-react'
import { type KeyboardEvent, useRef, useState } from 'react'
import { setPreferences, usePreference } from '@/core/state'
import { type Translate, useTranslation } from '@/i18n'
import { IconButton, InlineErrorMessage } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { chordText } from '@/shared/hooks/ui/useShortcutText'
import { isApplePlatform } from '@/shared/utils/isApplePlatform'
import {
  type Chord,
  type ChordProblem,
  type CustomAction,
  chordFor,
  chordOf,
  customActions,
  findChordProblem,
  ownChord,
  type ShortcutAction,
  withChord,
} from '@/shared/utils/shortcuts'
import { gearListKeys } from './gearListKeys'
import './KeyboardSettings.css'

const names: Record<ShortcutAction, string> = {
  'new-project': 'New project',
  'quick-search': 'Quick search',
  'export-pdf': 'Export PDF',
  'add-item': 'Add item',
  save: 'Save',
  find: 'Search on the page',
  'collapse-all': 'Fold all categories',
  'expand-all': 'Unfold all categories',
  'toggle-theme': 'Light or dark',
  'skip-to-main': 'Skip to the content',
}
const fixedActions = ['save', 'find', 'toggle-theme', 'skip-to-main'] as const
const listActions = ['collapse-all', 'expand-all'] as const
const nameOf = (t: Translate, action: ShortcutAction) => t(`settings.keyboard.${action}`, names[action])

function problemText(t: Translate, problem: ChordProblem, keys: string): string {
  switch (problem.reason) {
    case 'needs-control':
      return t('settings.keyboard.needsControl', 'Hold {control} as well.', {
        control: chordText(t, 'Mod'),
      })
    case 'taken-by-browser':
      return t('settings.keyboard.ofBrowser', 'Your browser keeps {keys} for itself. Press others.', { keys })
    case 'used-elsewhere':
      return t('settings.keyboard.ofEditing', '{keys} is used for editing. Press others.', { keys })
    case 'used-by':
      return t('settings.keyboard.inUse', '{keys} stands for "{action}" already. Press others.', {
        keys,
        action: nameOf(t, problem.action),
      })
  }
}

export default function KeyboardSettings() {
  const { t } = useTranslation()
  const preference = usePreference<unknown>('keyboardShortcuts', undefined)
  const setChord = (action: CustomAction, chord: Chord | null) =>
    setPreferences((before) => ({
      ...before,
      keyboardShortcuts: withChord(before.keyboardShortcuts, action, chord),
    }))
  return (
    <>
      <SettingsCard
        title={t('settings.keyboard.own', 'Your keys')}
        text={t('settings.keyboard.ownText', 'Click the keys of an action to give it others.')}
      >
        {customActions.map((action) => (
          <ShortcutRow key={action} action={action} preference={preference} onChange={setChord} />
        ))}
      </SettingsCard>
      <SettingsCard title={t('settings.keyboard.fixed', 'Always the same')}>
        {fixedActions.map((action) => (
          <KeysRow key={action} title={nameOf(t, action)} keys={chordText(t, chordFor(action, undefined))} />
        ))}
        <KeysRow title={t('settings.keyboard.undo', 'Undo')} keys={chordText(t, 'Mod+Z')} />
        <KeysRow title={t('settings.keyboard.redo', 'Redo')} keys={chordText(t, 'Mod+Shift+Z')} />
        <KeysRow title={t('navigation.pages.help', 'Help')} keys="?" />
        <SettingsRow
          title={t('settings.keyboard.pages', 'Go to a page')}
          description={t(
            'settings.keyboard.pagesText',
            'G, then D for the dashboard, T for templates or S for settings.',
          )}
        >
          <kbd className="keys">G D</kbd>
        </SettingsRow>
      </SettingsCard>
      <SettingsCard
        title={t('settings.keyboard.gearList', 'In the gear list')}
        text={t('settings.keyboard.gearListText', 'They act on the row that has the focus.')}
      >
        {gearListKeys(t).map(([title, keys]) => (
          <KeysRow key={title} title={title} keys={keys} />
        ))}
        {listActions.map((action) => (
          <KeysRow key={action} title={nameOf(t, action)} keys={chordText(t, chordFor(action, undefined))} />
        ))}
      </SettingsCard>
    </>
  )
}

const KeysRow = ({ title, keys }: { title: string; keys: string }) => (
  <SettingsRow title={title}>
    <kbd className="keys">{keys}</kbd>
  </SettingsRow>
)

interface ShortcutRowProps {
  action: CustomAction
  preference: unknown
  onChange: (action: CustomAction, chord: Chord | null) => void
}

function ShortcutRow({ action, preference, onChange }: ShortcutRowProps) {
  const { t } = useTranslation()
  const [isListening, setIsListening] = useState(false)
  const [problem, setProblem] = useState('')
  const keysButton = useRef<HTMLButtonElement>(null)
  const name = nameOf(t, action)
  const keys = chordText(t, chordFor(action, preference))

  const stop = () => {
    setIsListening(false)
    setProblem('')
  }
  const listen = (event: KeyboardEvent) => {
    if (!isListening) return
    // Tab goes on to the next row, as everywhere.
    if (event.key === 'Tab' && !event.ctrlKey && !event.metaKey) return stop()
    event.preventDefault()
    event.stopPropagation()
    if (event.key === 'Escape') return stop()
    const chord = chordOf(event.nativeEvent, isApplePlatform())
    if (!chord) return
    const found = findChordProblem(chord, action, preference)
    if (found) return setProblem(problemText(t, found, chordText(t, chord)))
    onChange(action, chord)
    stop()
  }
  return (
    <SettingsRow title={name} description={problem && <InlineErrorMessage message={problem} />}>
      {ownChord(preference, action) && (
        <IconButton
          icon={RotateCcw}
          label={t('settings.keyboard.reset', 'Original keys for "{action}"', { action: name })}
          onClick={() => {
            stop()
            onChange(action, null)
            keysButton.current?.focus() // The pressed button is about to go.
          }}
        />
      )}
      <button
        ref={keysButton}
        type="button"
        className="ui-button keys"
        aria-pressed={isListening}
        aria-label={
          isListening
            ? t('settings.keyboard.listening', 'Press the new keys')
            : t('settings.keyboard.change', '{action}: {keys}. Change', { action: name, keys })
        }
        onClick={() => (isListening ? stop() : setIsListening(true))}
        onBlur={stop}
        onKeyDownCapture={listen}
      >
        {isListening ? t('settings.keyboard.listening', 'Press the new keys') : keys}
      </button>
    </SettingsRow>
  )
}

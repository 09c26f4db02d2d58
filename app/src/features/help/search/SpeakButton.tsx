import { Mic } from 'lucide-react'
import { useState } from 'react'
import type { Locale, Translate } from '@/i18n'
import { ConfirmDialog, IconButton } from '@/shared/components'
import { getSetting, setSetting } from '@/shared/services/settings'
import { showToast } from '@/shared/services/showToast'
import { canHear, useSpeech } from './useSpeech'
import './SpeakButton.css'

const settingKey = 'help.speaks'

function failureText(reason: string, t: Translate): string {
  switch (reason) {
    case 'not-allowed':
    case 'service-not-allowed':
      return t('help.speak.notAllowed', 'Allow the microphone for this page in your browser.')
    case 'network':
      return t('help.speak.network', 'Your browser needs a network to understand you. Type it for now.')
    default:
      return t('help.speak.nothing', 'Nothing was understood. Try again, or type it.')
  }
}

interface SpeakButtonProps {
  onText: (text: string) => void
  lang: Locale
  t: Translate
}

/** Speaking in place of typing, where the browser understands speech. Where it goes is said before. */
export function SpeakButton({ onText, lang, t }: SpeakButtonProps) {
  const [isAsked, setIsAsked] = useState(false)
  const { isListening, start, stop } = useSpeech(lang, {
    onText,
    onFailure: (reason) => void showToast({ type: 'error', message: failureText(reason, t) }),
  })
  if (!canHear()) return null
  const press = () => {
    if (isListening) stop()
    else if (getSetting(settingKey, false)) start()
    else setIsAsked(true)
  }
  return (
    <>
      <IconButton
        className="help-speak"
        icon={Mic}
        pressed={isListening}
        label={isListening ? t('help.speak.stop', 'Stop listening') : t('help.speak.start', 'Speak')}
        onClick={press}
      />
      <ConfirmDialog
        isOpen={isAsked}
        title={t('help.speak.title', 'Your browser listens')}
        message={t(
          'help.speak.text',
          'It may send what you say to its maker, who turns it into text. Kelvora keeps no recording.',
        )}
        confirmText={t('help.speak.start', 'Speak')}
        onCancel={() => setIsAsked(false)}
        onConfirm={() => {
          setSetting(settingKey, true)
          setIsAsked(false)
          start()
        }}
      />
    </>
  )
}

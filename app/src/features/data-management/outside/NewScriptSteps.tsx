/*
 * Leads through setting up a newly made script: save it, put it into Offshoot's folder, choose it
 * there. Address and key come with `made` and are written into the script's text at each saving.
 * Below the steps stands the outcome of the key's test once there is one, and a failed test can be
 * repeated through `onTest`.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, CopyButton, Notice } from '@/shared/components'
import { saveFile } from '@/shared/utils/io/saveFile'
import { saveNotifierScript, scriptName, writeNotifierScript } from './notifierScript'
import { getOffshootScriptsFolder } from './scriptsFolder'
import type { NewScript } from './useWebhookTokens'
import './NewScriptSteps.css'

interface NewScriptStepsProps {
  /**
   * Its `test` is empty until the key has been tried. A rejection with status 403 is told apart
   * from the others, because it is answered by switching on cloud sync and not by making another
   * script.
   */
  made: NewScript
  onTest: () => void
}

/** The key is in the script, and shown nowhere again. */
export function NewScriptSteps({ made: { address, plaintext, test }, onTest }: NewScriptStepsProps) {
  const { t } = useTranslation()
  // Changes only the emphasis of the button: saving again stays possible and writes the same key.
  const [isSaved, setIsSaved] = useState(false)
  // Worked out from the system that this browser runs on, so it fits if Offshoot is on the same
  // computer.
  const folder = getOffshootScriptsFolder()
  const save = async () => {
    const text = writeNotifierScript(address, plaintext)
    // The answer is false where the browser has no dialog for saving and where writing failed. The
    // same text is then saved without a picker, so that no second dialog opens.
    if (!(await saveNotifierScript(text)))
      await saveFile(new Blob([text], { type: 'text/x-python' }), scriptName, { picker: false })
    // If `saveFile` rejects, this isn't reached and the button keeps its emphasis.
    setIsSaved(true)
  }
  return (
    <>
      <ol className="offshoot-steps">
        <li>
          <p className="grow">
            {t('offshoot.notifier.save', 'Save the script now. Its key is shown only this once.')}
            <code className="wrap-anywhere">{plaintext}</code>
          </p>
          <Button variant={isSaved ? 'default' : 'primary'} icon={Download} onClick={() => void save()}>
            {t('offshoot.notifier.saveScript', 'Save script')}
          </Button>
        </li>
        <li>
          <p className="grow">
            {t('offshoot.notifier.folder', 'It belongs into Offshoot’s folder for scripts:')}
            <code className="wrap-anywhere">{folder}</code>
          </p>
          <CopyButton text={folder} />
        </li>
        <li>
          <p className="grow">
            {t('offshoot.notifier.choose', 'In Offshoot, choose it for all events of a transfer.')}
          </p>
        </li>
      </ol>
      {test && (
        <Notice
          tone={test.ok ? 'success' : 'warning'}
          actions={
            !test.ok && (
              <Button size="sm" onClick={onTest}>
                {t('offshoot.notifier.again', 'Test again')}
              </Button>
            )
          }
        >
          {test.ok
            ? t('offshoot.notifier.works', 'The server takes this key.')
            : test.reason === 'rejected' && test.status === 403
              ? t(
                  'offshoot.notifier.noConsent',
                  'Cloud sync is off, so the server keeps nothing. Switch it on in Settings.',
                )
              : test.reason === 'rejected'
                ? t('offshoot.notifier.rejected', 'The server refuses this key. Make another script.')
                : t(
                    'offshoot.notifier.noAnswer',
                    'The server didn’t answer. The script will try again by itself.',
                  )}
        </Notice>
      )}
    </>
  )
}

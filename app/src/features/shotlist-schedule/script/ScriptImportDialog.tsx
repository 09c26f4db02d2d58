/*
 * Takes a script from a file or pasted text to an import, with a preview in between. While nothing
 * is found, the dialog shows the form for reading. The reader's callback then stores the script
 * along with the episode it seems to belong to, and a revision is worked out against that episode.
 * Once both are there, the same component returns the preview instead, so the pasted text and a
 * chosen episode outlast a step back. Applying closes the dialog first and imports afterwards.
 */
import { useState } from 'react'
import { findEpisodeOfScript, importScript, useEpisodes } from '@/core/preproduction'
import type { ParsedScript } from '@/data/preproduction/script'
import { scriptFileTypes } from '@/data/preproduction/script'
import type { Episode } from '@/data/records/episodes'
import { useTranslation } from '@/i18n'
import {
  Button,
  Dialog,
  FileUploader,
  InlineErrorMessage,
  ProgressBar,
  Select,
  TextArea,
} from '@/shared/components'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import { popupGone } from '@/shared/hooks/ui/usePopupMotion'
import { useActiveEpisode } from '../shell/useView'
import { ScriptPreview } from './ScriptPreview'
import { useRevision } from './useRevision'
import { useScriptReader } from './useScriptReader'
import './ScriptImportDialog.css'

interface ScriptImportDialogProps {
  projectId: string
  /** The episode that is open. */
  episode: Episode | null
  onClose: () => void
}

const none = 'none'

/**
 * One result of reading. The episode is worked out once, when the script arrives, and kept beside
 * it, so that both are replaced or dropped together.
 */
interface FoundScript {
  name: string
  script: ParsedScript
  /** Of which its scenes say that it is. */
  episodeId: string | null
}

/** Shows what a script brings before anything changes; all of it comes in, or nothing. */
export function ScriptImportDialog({ projectId, episode: openEpisode, onClose }: ScriptImportDialogProps) {
  const { t, tPlural } = useTranslation()
  const episodes = useEpisodes(projectId)
  const [, showEpisode] = useActiveEpisode(projectId)
  const [found, setFound] = useState<FoundScript | null>(null)
  /** Undefined where the script decides: the next one may be of another episode. */
  const [chosenEpisode, setChosenEpisode] = useState<string | null>()
  // A found script decides even when it points to no episode: its null does not fall back to the
  // open episode. Only before anything is read does the open one stand in.
  const proposed = found ? found.episodeId : openEpisode?.id
  // Compared with undefined, not tested for truth, because null is a choice too. With episode 2
  // proposed, picking “Of no episode” gives null and stays so, while ?? would bring episode 2
  // back.
  const episodeId = chosenEpisode === undefined ? proposed : chosenEpisode
  // Undefined for no episode as well as for an id that is not in the list; title, select and
  // import all treat both as “no episode”.
  const episode = episodes.find(({ id }) => id === episodeId)
  const [text, setText] = useState('')
  // The open episode goes along as a third argument, so the search knows where the user stands. A
  // choice made by hand is not touched here and still wins over the new result.
  const reader = useScriptReader((name, script) =>
    setFound({ name, script, episodeId: findEpisodeOfScript(projectId, script.scenes, openEpisode?.id) }),
  )
  const { reading, error } = reader
  const title = episode
    ? t('script.import.episode', 'Import script for {episode}', {
        episode: episode.name || t('script.import.number', 'episode {number}', { number: episode.number }),
      })
    : t('script.import.action', 'Import script')

  // False in a project without episodes, which renders nothing. Both views show it, so the episode
  // can still be changed in the preview, where a change leads to a revision against that episode.
  const choice = episodes.length > 0 && (
    <Select
      label={t('preproduction.episode', 'Episode')}
      value={episode?.id ?? none}
      onChange={(id) => setChosenEpisode(id === none ? null : id)}
      options={[
        { value: none, label: t('script.import.noEpisode', 'Of no episode') },
        ...episodes.map(({ id, number, name }) => ({
          value: id,
          label: [number, name].filter(Boolean).join(' · '),
        })),
      ]}
    />
  )
  // A total of 0 or none gives the general text and no bar. With 3 of 12 pages done it reads
  // “Reading page 3 of 12” and the bar stands at 0.25.
  const progress = reading?.total
    ? t('script.import.page', 'Reading page {done} of {total}', { done: reading.done, total: reading.total })
    : t('script.import.reading', 'Reading the script…')

  // Has to stay above the return of the preview, since hooks must run in the same order on each
  // render; until something is found it gets undefined as the script.
  const revision = useRevision(projectId, episode?.id ?? null, found?.script)
  // Only pasted text counts as something to lose. A script read from a file can be dropped without
  // a question.
  const { leave, question } = useAskBeforeLeaving({ isChanged: text.trim() !== '', onClose })
  if (found && revision) {
    const { scenes } = found.script
    // First means that no scene has a predecessor and none goes away. It is judged per revision,
    // so the first script of episode 2 counts as first even if episode 1 has one.
    const isFirst = revision.scenes.every(({ before }) => !before) && !revision.removed.length
    const message = isFirst
      ? tPlural('script.import.done', scenes.length, {
          one: '{count} scene imported',
          other: '{count} scenes imported',
        })
      : t('script.revision.done', 'New version applied')
    // The order matters: switch the episode, close, wait, import. It calls onClose rather than
    // leave, so pasted text raises no question once its script is applied.
    const apply = async () => {
      // Its scenes would be out of sight.
      if (openEpisode && openEpisode !== episode) showEpisode(episode?.id ?? null)
      onClose()
      // The dialog goes first: both at once would hold up the page.
      await new Promise(requestAnimationFrame)
      await popupGone()
      // By now the dialog may be unmounted. The callback works with the message, scenes and
      // revision of the render in which the button was pressed, and so imports just what the
      // preview showed.
      setTimeout(() =>
        stepWithUndo(message, () =>
          importScript(projectId, { episodeId: episode?.id ?? null, name: found.name, scenes, revision }),
        ),
      )
    }
    return (
      <Dialog
        isOpen
        width={860}
        title={isFirst ? title : t('script.revision.title', 'What the new version changes')}
        onClose={() => leave()}
        actions={
          <>
            <Button onClick={() => setFound(null)}>{t('script.import.back', 'Other script')}</Button>
            <Button variant="primary" onClick={() => void apply()}>
              {isFirst
                ? tPlural('script.import.apply', scenes.length, {
                    one: 'Import {count} scene',
                    other: 'Import {count} scenes',
                  })
                : t('script.revision.apply', 'Apply new version')}
            </Button>
          </>
        }
      >
        <div className="script-import">
          {choice}
          <ScriptPreview script={found.script} revision={revision} isFirst={isFirst} />
        </div>
        {question}
      </Dialog>
    )
  }
  // Still busy when the script is read but its revision is not there yet; otherwise the empty form
  // would flash up between reading and preview.
  const isBusy = Boolean(reading || found)
  return (
    <Dialog
      isOpen
      isDraft
      width={560}
      title={title}
      onClose={() => leave()}
      onSubmit={() => void reader.readText(text)}
      actions={
        <>
          <Button onClick={() => leave()}>{t('ui.cancel', 'Cancel')}</Button>
          <Button
            variant="primary"
            type="submit"
            busy={isBusy}
            disabledReason={
              text.trim() ? undefined : t('script.import.nothing', 'Choose a file or paste a text')
            }
          >
            {t('script.import.read', 'Read text')}
          </Button>
        </>
      }
    >
      <div className="script-import">
        {choice}
        {isBusy ? (
          <div className="reading">
            <p>{progress}</p>
            {reading?.total ? (
              <ProgressBar value={(reading.done ?? 0) / reading.total} label={progress} />
            ) : null}
            <Button
              onClick={() => {
                // Both are needed, as busy has two causes: the first call stops a reading under
                // way, the second drops a script that waits for its revision.
                reader.cancel()
                setFound(null)
              }}
            >
              {t('ui.cancel', 'Cancel')}
            </Button>
          </div>
        ) : (
          <FileUploader
            accept={scriptFileTypes}
            label={t('script.import.drop', 'Drop a script here')}
            hint={t('script.import.types', 'PDF, FDX, Fountain or plain text')}
            onFiles={([file]) => file && void reader.readFile(file)}
          />
        )}
        <InlineErrorMessage message={error} />
        {/* A whole script takes the page longer to lay out than all else here. */}
        {!isBusy && (
          <TextArea
            isFixed
            label={t('script.import.paste', 'Or paste its text')}
            rows={8}
            value={text}
            onChange={setText}
          />
        )}
      </div>
      {question}
    </Dialog>
  )
}

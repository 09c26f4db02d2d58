/*
 * Lists the episodes of a project and lets them be added, named, renumbered and deleted. Changes
 * are written at once, and the rows follow from the episode and scene hooks, so closing the dialog
 * has nothing to save. Deleting takes two paths that meet in remove: keeping the scenes runs
 * straight from the menu, while deleting them first puts the episode into doomed, which opens the
 * question.
 */
import { Ellipsis, Plus } from 'lucide-react'
import { useState } from 'react'
import { addEpisode, deleteEpisode, updateEpisode, useEpisodes, useScenes } from '@/core/preproduction'
import { loadRecords } from '@/core/records'
import { isInEpisode } from '@/data/preproduction'
import type { Episode } from '@/data/records/episodes'
import { floorPlanNodes } from '@/data/records/floorPlanNodes'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog, Dialog, IconButton, Menu, TextField } from '@/shared/components'
import { stepWithUndo } from '@/shared/hooks/projects/stepWithUndo'
import './EpisodesDialog.css'

/** A series has its scenes in episodes, each with a script of its own. */
export function EpisodesDialog({ projectId, onClose }: { projectId: string; onClose: () => void }) {
  const { t, tPlural } = useTranslation()
  const episodes = useEpisodes(projectId)
  const scenes = useScenes(projectId)
  const [doomed, setDoomed] = useState<Episode | null>(null)
  // Gives both the count in a row and the one in the question before deleting, so the two agree.
  const countOf = (episode: Episode) => scenes.filter((scene) => isInEpisode(scene, episode)).length
  // An episode without a name goes by its number in menus, questions and messages.
  const nameOf = ({ name, number }: Episode) =>
    name || t('script.import.number', 'episode {number}', { number })
  // The records have to be loaded before the delete runs. If loading fails, the episode and its
  // scenes stay.
  const remove = async (episode: Episode, cascade: 'keep-scenes' | 'delete-all') => {
    // What lies on the floor plans of its scenes goes with them.
    if (cascade === 'delete-all') await loadRecords(floorPlanNodes)
    stepWithUndo(t('script.episodes.deleted', '{name} deleted', { name: nameOf(episode) }), () =>
      deleteEpisode(episode.id, cascade),
    )
  }
  const add = () => {
    // One more than the highest number, so gaps stay open: 1, 2 and 5 give 6. The 0 makes the
    // first episode number 1, and an episode without a number counts as 0.
    const number = Math.max(0, ...episodes.map((episode) => episode.number ?? 0)) + 1
    addEpisode(projectId, number, '', { description: t('script.episodes.add', 'Add episode') })
  }
  return (
    <Dialog
      isOpen
      savesAtOnce
      width={520}
      title={t('script.episodes.title', 'Episodes')}
      description={
        episodes.length
          ? undefined
          : t('script.episodes.text', 'The first episode takes in all scenes that are there.')
      }
      onClose={onClose}
      actions={
        <Button variant="primary" onClick={onClose}>
          {t('ui.close', 'Close')}
        </Button>
      }
    >
      <ol className="episodes">
        {episodes.map((episode) => (
          <li key={episode.id}>
            <EpisodeNumber episode={episode} taken={episodes} />
            <TextField
              aria-label={t('script.episodes.name', 'Name of episode {number}', { number: episode.number })}
              placeholder={t('script.episodes.untitled', 'Untitled')}
              value={episode.name}
              onChange={(name) =>
                updateEpisode(
                  episode.id,
                  { name },
                  { description: t('script.episodes.rename', 'Rename episode') },
                )
              }
            />
            <small className="muted">
              {tPlural('script.episodes.scenes', countOf(episode), {
                one: '{count} scene',
                other: '{count} scenes',
              })}
            </small>
            <Menu
              align="end"
              trigger={
                <IconButton
                  icon={Ellipsis}
                  label={t('script.episodes.more', 'More for {name}', { name: nameOf(episode) })}
                />
              }
              items={[
                {
                  label: t('script.episodes.delete', 'Delete episode, keep its scenes'),
                  // Asks nothing first, since the scenes stay and the step can be undone.
                  onSelect: () => void remove(episode, 'keep-scenes'),
                },
                {
                  label: t('script.episodes.deleteAll', 'Delete episode with its scenes…'),
                  danger: true,
                  // Deletes nothing yet; the ConfirmDialog below does that once it is confirmed.
                  onSelect: () => setDoomed(episode),
                },
              ]}
            />
          </li>
        ))}
      </ol>
      <Button icon={Plus} data-tour="add-episode" onClick={add}>
        {t('script.episodes.add', 'Add episode')}
      </Button>
      <ConfirmDialog
        isOpen={doomed !== null}
        isDestructive
        title={t('script.episodes.confirm', 'Delete {name}?', { name: doomed ? nameOf(doomed) : '' })}
        message={tPlural('script.episodes.confirmText', doomed ? countOf(doomed) : 0, {
          one: '{count} scene goes with it, with its shots and floor plans.',
          other: '{count} scenes go with it, with their shots and floor plans.',
        })}
        confirmText={t('script.episodes.deleteNow', 'Delete episode')}
        onCancel={() => setDoomed(null)}
        onConfirm={() => {
          // The running delete holds the episode of this render, so clearing the state right after
          // closes the question without taking it away.
          if (doomed) void remove(doomed, 'delete-all')
          setDoomed(null)
        }}
      />
    </Dialog>
  )
}

/** Takes a number once nobody types any more, and only one that is free. */
function EpisodeNumber({ episode, taken }: { episode: Episode; taken: readonly Episode[] }) {
  const { t } = useTranslation()
  // Null means that nobody is typing and the stored number shows. An emptied field is "", which
  // keeps the old number from coming back while a new one is typed.
  const [typed, setTyped] = useState<string | null>(null)
  const commit = () => {
    // Leading digits are enough: "12a" gives 12. Empty or other text gives NaN, which fails the
    // comparison with 0 below.
    const number = Number.parseInt(typed ?? '', 10)
    // The list includes this episode itself, so typing its own number again makes no step either.
    if (number > 0 && !taken.some((other) => other.number === number))
      updateEpisode(episode.id, { number }, { description: t('script.episodes.renumber', 'Change number') })
    // Shows the stored number again, so one that was refused disappears from the field.
    setTyped(null)
  }
  return (
    <TextField
      className="number"
      aria-label={t('script.episodes.number', 'Number')}
      inputMode="numeric"
      value={typed ?? String(episode.number ?? '')}
      onChange={setTyped}
      onBlur={commit}
    />
  )
}

/*
 * Lists the scenes, lets one or all of them be chosen, and offers places to insert a new one.
 * SceneSidebar owns the hidden state and the place of the next new scene; SceneList does the
 * searching and choosing and is shared with the picker. Inserting and ordering depend on onInsert,
 * which the sidebar passes only to those who can edit. Clicking an insert button sets newAfter,
 * which opens NewScene until it is closed.
 */
import { ChevronsLeft, ChevronsRight, Plus } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useEpisodes } from '@/core/preproduction'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { IconButton, SearchField, Select } from '@/shared/components'
import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { NewScene } from './SceneDialog'
import { SceneTag, useSceneNumber } from './SceneTag'
import { useGrowingList } from './useGrowingList'
import { useSceneOrder } from './useSceneOrder'
import { useActiveEpisode, useActiveSceneId, useShownScenes } from './useView'
import { wordFilter } from './wordFilter'
import './SceneSidebar.css'

/** All scenes, beside the view that shows one or all of them. */
export function SceneSidebar({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const { canEdit } = useProjectAccess(projectId)
  const scenes = useShownScenes(projectId)
  // Only the list below is given the growing part. The count in the head and the place of a scene
  // added there use the complete scenes, or a new one could land in the middle.
  const listed = useGrowingList(scenes, 16)
  const [isHidden, setIsHidden] = usePersistedState('preproduction.scenesHidden', false)
  /** Where a new scene goes: behind this one, "" before all others. */
  const [newAfter, setNewAfter] = useState<string | null>(null)
  // Stands after the hooks, because React needs the same hooks in the same order in each render.
  if (isHidden) {
    return (
      <aside className="scene-sidebar is-hidden">
        <IconButton
          icon={ChevronsRight}
          label={t('preproduction.scenes.show', 'Show scenes sidebar')}
          aria-expanded={false}
          onClick={() => setIsHidden(false)}
        />
        <span>{t('preproduction.scenes.title', 'Scenes')}</span>
      </aside>
    )
  }
  // In newAfter, null means that no form is open, and "" is turned into the null that NewScene
  // takes for the start. That is why the form is shown on a comparison with null and not on
  // truthiness.
  return (
    <aside className="scene-sidebar" aria-label={t('preproduction.scenes.title', 'Scenes')}>
      <div className="head">
        <h2>
          {t('preproduction.scenes.title', 'Scenes')} <small>({scenes.length})</small>
        </h2>
        {canEdit && (
          <IconButton
            icon={Plus}
            size="sm"
            label={t('preproduction.scenes.add', 'Add empty scene')}
            onClick={() => setNewAfter(scenes.at(-1)?.id ?? '')}
          />
        )}
        <IconButton
          icon={ChevronsLeft}
          size="sm"
          label={t('preproduction.scenes.hide', 'Hide scenes sidebar')}
          aria-expanded
          onClick={() => setIsHidden(true)}
        />
      </div>
      <SceneList projectId={projectId} scenes={listed} onInsert={canEdit ? setNewAfter : undefined} />
      {newAfter !== null && (
        <NewScene projectId={projectId} after={newAfter || null} onClose={() => setNewAfter(null)} />
      )}
    </aside>
  )
}

/**
 * Leaving out onInsert makes the list one for choosing only: no insert buttons and no ordering.
 * onChosen runs after each choice, also after that of all scenes.
 */
interface SceneListProps {
  projectId: string
  scenes: readonly Scene[]
  onInsert?: (after: string) => void
  onChosen?: () => void
}

/** The scenes to choose from, in the sidebar and in the picker on phones. */
export function SceneList({ projectId, scenes, onInsert, onChosen }: SceneListProps) {
  const { t } = useTranslation()
  const [activeId, setActiveId] = useActiveSceneId()
  const [query, setQuery] = useState('')
  const numberOf = useSceneNumber()
  const shown = useMemo(() => {
    // Searches the number as it is displayed, so "2/12" can find scene 12 of episode 2 where
    // numbers carry their episode. numberOf is therefore a dependency of the memo.
    const fits = wordFilter(query, (scene: Scene) => [numberOf(scene), scene.heading, scene.name])
    // When wordFilter gives no filter, the list is passed on whole.
    return fits ? scenes.filter(fits) : scenes
  }, [scenes, query, numberOf])
  // Worked out from the unfiltered scenes, and put on the list only while the query is empty:
  // between search results, neighbours in the list needn't be neighbours in the script.
  const order = useSceneOrder(scenes, useEpisodes(projectId))
  // null stands for all scenes.
  const choose = (id: string | null) => {
    setActiveId(id)
    onChosen?.()
  }
  return (
    <>
      <EpisodeSelect projectId={projectId} />
      <SearchField
        label={t('preproduction.scenes.search', 'Search scenes...')}
        value={query}
        onChange={setQuery}
        onKeyDown={(event) => {
          // Escape empties the search and leaves the field; other keys go on to ordinary typing.
          if (event.key !== 'Escape') return
          event.preventDefault()
          setQuery('')
          event.currentTarget.blur()
        }}
      />
      <ol className="scene-list" {...(onInsert && !query && order)}>
        <li>
          <button type="button" aria-current={!activeId || undefined} onClick={() => choose(null)}>
            <b>{t('preproduction.scenes.all', 'All scenes')}</b>
          </button>
          {onInsert && !query && scenes.length > 0 && <InsertScene onInsert={() => onInsert('')} />}
        </li>
        {shown.map((scene) => (
          <li key={scene.id} data-scene={scene.id}>
            <button
              type="button"
              aria-current={scene.id === activeId || undefined}
              onClick={() => choose(scene.id)}
            >
              <SceneTag scene={scene} />
              <span className="words">
                <b className="clip">
                  {scene.heading || t('preproduction.scenes.untitled', 'No heading yet')}
                </b>
                {scene.name && <small className="clip">{scene.name}</small>}
              </span>
            </button>
            {onInsert && !query && <InsertScene onInsert={() => onInsert(scene.id)} />}
          </li>
        ))}
      </ol>
      {query && !shown.length && (
        <p className="muted none">{t('preproduction.scenes.none', 'No scene fits.')}</p>
      )}
    </>
  )
}

/** Between two scenes. With a mouse it shows only where the pointer is. */
function InsertScene({ onInsert, label }: { onInsert: () => void; label?: string }) {
  const { t } = useTranslation()
  // Serves as both the accessible name and the tooltip, since the button shows just an icon.
  const name = label ?? t('preproduction.scenes.insert', 'Insert scene here')
  return (
    <button
      type="button"
      className="insert-scene"
      aria-label={name}
      title={name}
      onClick={(event) => {
        // Keeps the click from handlers on the elements around the button.
        event.stopPropagation()
        onInsert()
      }}
    >
      <Plus />
    </button>
  )
}

/**
 * The options need text as their value, so "all" stands in the select for the null that means no
 * single episode. Labels leave out what is empty: 2 with "Pilot" gives "2 · Pilot", 2 without a
 * name gives "2".
 */
function EpisodeSelect({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const episodes = useEpisodes(projectId)
  const [episode, setEpisode] = useActiveEpisode(projectId)
  // A project without episodes has nothing to choose between.
  if (!episodes.length) return null
  return (
    <Select
      isView
      aria-label={t('preproduction.episode', 'Episode')}
      value={episode?.id ?? 'all'}
      onChange={(id) => setEpisode(id === 'all' ? null : id)}
      options={[
        { value: 'all', label: t('preproduction.allEpisodes', 'All Episodes') },
        ...episodes.map(({ id, number, name }) => ({
          value: id,
          label: [number, name].filter(Boolean).join(' · '),
        })),
      ]}
    />
  )
}

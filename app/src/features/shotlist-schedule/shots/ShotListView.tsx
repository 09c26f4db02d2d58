/*
 * Puts the shot list together: it reads scenes and shots, narrows them to the active scene or
 * episode and to the search, groups them and hands them to the grid. The outer component only
 * provides the shared context, which the inner one and the parts below it read. Local state
 * decides which dialog is open, and a hidden file input serves shots that have no picture yet.
 * Grid, phone composer and menu depend on the width of the screen, the right to edit and whether
 * the project has anything at all.
 */
import {
  Columns3,
  Ellipsis,
  FileSpreadsheet,
  HardDriveDownload,
  Hash,
  Plus,
  WandSparkles,
} from 'lucide-react'
import { useDeferredValue, useMemo, useRef, useState } from 'react'
import { getShots, useScenes, useShots } from '@/core/preproduction'
import type { Shot } from '@/data/records/shots'
import { useTranslation } from '@/i18n'
import {
  Button,
  EmptyState,
  FileInput,
  IconButton,
  Menu,
  pictureFiles,
  SearchField,
} from '@/shared/components'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { ScriptText } from '../script/ScriptText'
import { NewScene } from '../shell/SceneDialog'
import { useActiveEpisode, useActiveSceneId, useShownScenes } from '../shell/useView'
import { ViewTools } from '../shell/ViewTools'
import { wordFilter } from '../shell/wordFilter'
import type { SubTabProps } from '../subTabs'
import { ShotComposer } from './AddShot'
import { ShotDialog } from './ShotDialog'
import { ShotGrid } from './ShotGrid'
import { groupShots } from './shotGroups'
import { ShotListContext, useShotList, useShotListValue } from './shotList'
import { useEmptyScenes } from './useEmptyScenes'
import { useFrames } from './useFrames'
import { useShotActions } from './useShotActions'
import { useShotTable } from './useShotTable'
import './ShotListView.css'

/**
 * Both dialogs are loaded when they are first opened, not with the view.
 */
const ShotColumnsDialog = lazyWithRetry(() => import('./ShotColumnsDialog'), {
  componentName: 'ShotColumnsDialog',
})
const ImportShotsDialog = lazyWithRetry(() => import('./ImportShotsDialog'), {
  componentName: 'ImportShotsDialog',
})

/**
 * Split in two because ShotList calls useShotList itself, and a component can't read a context
 * that it provides in its own output.
 */
export default function ShotListView({ projectId }: SubTabProps) {
  const value = useShotListValue(projectId)
  return (
    <ShotListContext value={value}>
      <ShotList projectId={projectId} />
    </ShotListContext>
  )
}

/** The shots of a project, scene by scene. */
function ShotList({ projectId }: SubTabProps) {
  const { t } = useTranslation()
  const scenes = useScenes(projectId)
  const inEpisode = useShownScenes(projectId)
  const shots = useShots(projectId)
  const [episode] = useActiveEpisode(projectId)
  const [sceneId] = useActiveSceneId()
  const { canEdit, cast, lenses } = useShotList()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const actions = useShotActions(projectId)
  const { fill } = useEmptyScenes(inEpisode, shots)
  const frames = useFrames()
  const file = useRef<HTMLInputElement>(null)
  // The shot that waits for pictures while the file picker is open. A ref is enough, as nothing on
  // screen depends on it.
  const frameFor = useRef('')
  const [query, setQuery] = useState('')
  // The field shows each key at once, while filtering and grouping a long list may lag behind and
  // skip steps in between.
  const wanted = useDeferredValue(query)
  // Empty means that the dialog is closed. The joined ids are also its key, so another choice of
  // shots starts with a fresh draft.
  const [editedIds, setEditedIds] = useState<readonly string[]>([])
  // One state for three dialogs, so at most one of them is open.
  const [open, setOpen] = useState<'scene' | 'columns' | 'import' | null>(null)
  const { saveTable } = useShotTable(projectId)
  const close = () => setOpen(null)

  // Undefined if no scene is chosen or the chosen one isn't in the shown episode; the view then
  // falls back to all scenes of that episode.
  const active = inEpisode.find(({ id }) => id === sceneId)
  /** Where the thumb adds: the open scene, else the last one. */
  const composed = active ?? inEpisode.at(-1)
  // The list counts as whole only if neither a scene nor an episode narrows it. The search sees
  // names and not ids: lens and cast are looked up first, and values of the project's own columns
  // are searched as text. Lines for adding are left out on phones, where the composer takes their
  // place, and for those who can't edit.
  const groups = useMemo(
    () =>
      groupShots({
        projectId,
        scenes,
        shown: active ? [active] : inEpisode,
        shots,
        isWhole: !active && !episode,
        fits: wordFilter(wanted, (shot: Shot) => [
          shot.shot_number,
          shot.action_description,
          shot.shot_size,
          shot.movement,
          shot.notes,
          lenses.get(shot.lens_gear_id ?? '')?.name,
          ...Object.values(shot.custom_fields ?? {}).map(String),
          ...(shot.cast_ids ?? []).map((id) => cast.get(id)),
        ]),
        withAddLines: !isPhone && canEdit,
      }),
    [projectId, scenes, inEpisode, active, episode, shots, wanted, lenses, cast, isPhone, canEdit],
  )

  // A shot with pictures opens in the dialog, where they are edited; one without goes straight to
  // the file picker. The shots are read at the time of the click, so the callback needs no current
  // list from a render. The id must be set before the picker opens, as onChoose reads it when the
  // files arrive.
  const openFrame = (id: string) => {
    if (getShots(projectId).find((shot) => shot.id === id)?.media_assets?.length) {
      setEditedIds([id])
      return
    }
    frameFor.current = id
    file.current?.click()
  }
  // Shared by the button of the empty view and the entry in the menu, so both have the same words
  // and effect.
  const importEntry = {
    label: t('preproduction.table.import', 'Import shots from a table'),
    icon: HardDriveDownload,
    onSelect: () => setOpen('import'),
  }
  // Looks at the whole project and not at the episode, so an empty episode isn't greeted as a new
  // project.
  const isEmpty = !scenes.length && !shots.length
  // The main area has three states: nothing in the project, groups to show, or no group left,
  // where clearing the search is offered. The script stands beside the grid only while one scene
  // with text is active.
  return (
    <>
      <ViewTools>
        {isEmpty ? (
          <Button icon={HardDriveDownload} onClick={importEntry.onSelect}>
            {importEntry.label}
          </Button>
        ) : (
          <>
            <SearchField
              className="shot-search"
              label={t('preproduction.shots.search', 'Search shots')}
              value={query}
              onChange={setQuery}
            />
            <Menu
              trigger={<IconButton icon={Ellipsis} label={t('ui.more', 'More')} />}
              items={[
                canEdit && {
                  label: t('preproduction.shots.generate', 'One shot for each empty scene'),
                  icon: WandSparkles,
                  onSelect: fill,
                },
                canEdit && {
                  label: t('preproduction.shots.renumber', 'Renumber'),
                  icon: Hash,
                  items: [
                    { label: '1, 2, 3', onSelect: () => actions.renumber('numeric') },
                    { label: 'A, B, C', onSelect: () => actions.renumber('alphabetic') },
                  ],
                },
                canEdit && {
                  label: t('preproduction.columns.title', 'Columns'),
                  icon: Columns3,
                  onSelect: () => setOpen('columns'),
                },
                canEdit && importEntry,
                {
                  label: t('preproduction.table.export', 'Export as a table (CSV)'),
                  icon: FileSpreadsheet,
                  // The one entry without a check of canEdit, so those who can only read may
                  // export too.
                  onSelect: () => void saveTable(),
                },
              ]}
            />
          </>
        )}
      </ViewTools>
      {isEmpty ? (
        <EmptyState
          illustration="list"
          title={t('preproduction.shots.empty', 'No shots yet')}
          description={t(
            'preproduction.shots.emptyText',
            'Add the first scene. Its shots follow line by line, also offline.',
          )}
          action={{
            label: t('preproduction.scene.addAction', 'Add scene'),
            icon: Plus,
            onClick: () => setOpen('scene'),
          }}
        />
      ) : groups.length ? (
        <div className="shots-and-script">
          {active?.body_text && (
            <aside className="ui-card" aria-label={t('preproduction.scene.text', 'Script of the scene')}>
              <ScriptText text={active.body_text} />
            </aside>
          )}
          <ShotGrid groups={groups} onEdit={setEditedIds} onFrame={openFrame} />
        </div>
      ) : (
        <EmptyState
          illustration="search"
          title={t('preproduction.shots.none', 'No shot fits')}
          action={{ label: t('ui.search.clear', 'Clear search'), onClick: () => setQuery('') }}
        />
      )}
      {isPhone && canEdit && scenes.length > 0 && (
        <ShotComposer projectId={projectId} scene={composed ?? null} />
      )}
      {editedIds.length > 0 && (
        <ShotDialog
          key={editedIds.join()}
          projectId={projectId}
          ids={editedIds}
          onClose={() => setEditedIds([])}
        />
      )}
      {open === 'scene' && <NewScene projectId={projectId} after={null} onClose={close} />}
      {open === 'columns' && (
        <DialogOnDemand onClose={close}>
          <ShotColumnsDialog projectId={projectId} onClose={close} />
        </DialogOnDemand>
      )}
      {open === 'import' && (
        <DialogOnDemand onClose={close}>
          <ImportShotsDialog projectId={projectId} onClose={close} />
        </DialogOnDemand>
      )}
      <FileInput
        ref={file}
        label={t('preproduction.frames.title', 'Storyboard')}
        accept={pictureFiles}
        multiple
        onChoose={(_first, all) => void frames.addTo(projectId, frameFor.current, all)}
      />
    </>
  )
}

/*
 * Shows the scenes of the project or of the open episode as a readable script, and opens the
 * dialogs for importing and for episodes. If one of these scenes is active, it stands alone;
 * otherwise a growing list of them is shown. Import can be reached from the tools once there are
 * scenes and from the empty state before that, and only by those who may edit.
 */
import { Clapperboard, Ellipsis, FileUp } from 'lucide-react'
import { useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useScripts } from '@/core/preproduction'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, IconButton, Menu } from '@/shared/components'
import { useGrowingList } from '../shell/useGrowingList'
import { useActiveEpisode, useActiveSceneId, useShownScenes } from '../shell/useView'
import { ViewTools } from '../shell/ViewTools'
import type { SubTabProps } from '../subTabs'
import { EpisodesDialog } from './EpisodesDialog'
import { ScriptImportDialog } from './ScriptImportDialog'
import { ScriptScene } from './ScriptScene'
import './ScriptTab.css'

/** The script as it is read: one scene, or all of them. */
export default function ScriptTab({ projectId }: SubTabProps) {
  const { t } = useTranslation()
  const { canEdit } = useProjectAccess(projectId)
  const scenes = useShownScenes(projectId)
  const [activeId] = useActiveSceneId()
  const [episode] = useActiveEpisode(projectId)
  const [isImporting, setIsImporting] = useState(false)
  const [isSorting, setIsSorting] = useState(false)
  // With no episode open, any script of the project counts. With one open, only its own does, so
  // episode 2 still offers “Import script” when just episode 1 has one.
  const hasScript = useScripts(projectId).some(({ episode_id }) => !episode || episode_id === episode.id)
  // Called even while a single active scene is shown and the result goes unused, because hooks may
  // not depend on a condition.
  const shown = useGrowingList(scenes, 2)
  // Looked up among the shown scenes only. An active id from elsewhere, say from another episode,
  // finds nothing, and the whole list appears instead of an empty page.
  const active = scenes.find(({ id }) => id === activeId)
  // Shared by the button in the tools and the action of the empty state, so both name the import
  // alike.
  const label = hasScript
    ? t('script.newVersion', 'New version…')
    : t('script.import.action', 'Import script')
  const openImport = () => setIsImporting(true)
  // Both dialogs exist only while open, so each opening starts with fresh state: no found script,
  // pasted text or chosen episode is left from the last time.
  return (
    <>
      <ViewTools>
        {canEdit && scenes.length > 0 && (
          <Button data-edits icon={FileUp} onClick={openImport}>
            {label}
          </Button>
        )}
        <Menu
          align="end"
          trigger={<IconButton icon={Ellipsis} label={t('ui.more', 'More')} data-tour="script-menu" />}
          items={[
            {
              label: t('script.episodes.open', 'Episodes…'),
              edits: true,
              icon: Clapperboard,
              'data-tour': 'episodes',
              onSelect: () => setIsSorting(true),
            },
          ]}
        />
      </ViewTools>
      {scenes.length ? (
        <div className="ui-card script-scenes">
          {(active ? [active] : shown).map((scene) => (
            <ScriptScene key={scene.id} scene={scene} />
          ))}
        </div>
      ) : (
        <EmptyState
          illustration="list"
          title={t('script.empty.title', 'No script yet')}
          description={t(
            'script.empty.text',
            'Its scenes become the ground for shots, cast, places and the schedule. PDF, FDX, Fountain and plain text can be read.',
          )}
          {...(canEdit && { action: { label, icon: FileUp, onClick: openImport } })}
        />
      )}
      {isSorting && <EpisodesDialog projectId={projectId} onClose={() => setIsSorting(false)} />}
      {isImporting && (
        <ScriptImportDialog projectId={projectId} episode={episode} onClose={() => setIsImporting(false)} />
      )}
    </>
  )
}

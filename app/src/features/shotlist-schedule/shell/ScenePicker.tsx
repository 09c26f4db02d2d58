/*
 * Shows the active scene on a button that opens the scene list in a drawer from the bottom.
 * Choosing in the list closes the drawer, and its add button swaps it for the form of a new scene,
 * placed after the last one shown.
 */
import { ChevronDown, Plus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button, Drawer } from '@/shared/components'
import { NewScene } from './SceneDialog'
import { SceneList } from './SceneSidebar'
import { SceneTag, useSceneNumber } from './SceneTag'
import { useActiveSceneId, useShownScenes } from './useView'
import './ScenePicker.css'

/** Takes the place of the sidebar where there is no room for one. */
export function ScenePicker({ projectId }: { projectId: string }) {
  const { t } = useTranslation()
  const scenes = useShownScenes(projectId)
  const [activeId] = useActiveSceneId()
  // One value for both, so the drawer and the form can't be open together: setting "new" closes
  // the list.
  const [open, setOpen] = useState<'list' | 'new' | null>(null)
  const scene = scenes.find(({ id }) => id === activeId)
  const numberOf = useSceneNumber()
  // Three cases: a scene that is found gives its heading, an active id that isn't among the shown
  // scenes gives the plain title, and no active id means all scenes.
  const label = scene
    ? scene.heading
    : activeId
      ? t('preproduction.scenes.title', 'Scenes')
      : t('preproduction.scenes.all', 'All scenes')
  const close = () => setOpen(null)
  return (
    <>
      <button
        type="button"
        className="scene-picker"
        aria-label={`${t('preproduction.scenes.open', 'Open scene list')}: ${scene?.scene_number ? `${numberOf(scene)} — ` : ''}${label}`}
        onClick={() => setOpen('list')}
      >
        {scene && <SceneTag scene={scene} />}
        <span className="grow clip">{label}</span>
        <ChevronDown />
      </button>
      <Drawer
        isOpen={open === 'list'}
        side="bottom"
        title={t('preproduction.scenes.title', 'Scenes')}
        onClose={close}
        className="scene-drawer"
        actions={
          <Button icon={Plus} onClick={() => setOpen('new')}>
            {t('preproduction.scenes.add', 'Add empty scene')}
          </Button>
        }
      >
        <SceneList projectId={projectId} scenes={scenes} onChosen={close} />
      </Drawer>
      {open === 'new' && <NewScene projectId={projectId} after={scenes.at(-1)?.id ?? null} onClose={close} />}
    </>
  )
}

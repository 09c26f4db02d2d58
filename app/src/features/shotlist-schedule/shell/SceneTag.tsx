import { createContext, type ReactNode, use } from 'react'
import { useEpisodes, useScenes } from '@/core/preproduction'
import { sceneNumbers, stripOf } from '@/data/preproduction'
import type { Scene } from '@/data/records/scenes'
import { classNames } from '@/shared/utils/classNames'
import { useShownScenes } from './useView'
import '@/canvasTokens.css'
import './SceneTag.css'

type Numbered = Pick<Scene, 'scene_number' | 'episode_id' | 'episode_number'>
type Shown = Numbered & Pick<Scene, 'heading' | 'setting' | 'time_of_day'>

const SceneNumbers = createContext<(scene: Numbered) => string>(({ scene_number }) => scene_number)

interface SceneNumberScopeProps {
  projectId: string
  /** The view shows the open episode alone. */
  isOfEpisode: boolean
  children: ReactNode
}

/** Says what scenes are called among all that a view shows. */
export function SceneNumberScope({ projectId, isOfEpisode, children }: SceneNumberScopeProps) {
  const all = useScenes(projectId)
  const shown = useShownScenes(projectId)
  const episodes = useEpisodes(projectId)
  return <SceneNumbers value={sceneNumbers(isOfEpisode ? shown : all, episodes)}>{children}</SceneNumbers>
}

/** "12", or "2/12" where scenes of several episodes stand together and share numbers. */
export const useSceneNumber = () => use(SceneNumbers)

/** A scene's number on the colour of its strip, the same in lists, schedule and plan. */
export const SceneTag = ({ scene, size }: { scene: Shown; size?: 'lg' }) => (
  <span className={classNames('ui-scene', stripOf(scene), size)}>{useSceneNumber()(scene) || '–'}</span>
)

import { stripOf } from '@/data/preproduction'
import type { Scene } from '@/data/records/scenes'
import { classNames } from '@/shared/utils/classNames'
import '@/canvasTokens.css'
import './SceneTag.css'

type Shown = Pick<Scene, 'scene_number' | 'heading' | 'setting' | 'time_of_day'>

/** A scene's number on the colour of its strip, the same in lists, schedule and plan. */
export const SceneTag = ({ scene, size }: { scene: Shown; size?: 'lg' }) => (
  <span className={classNames('ui-scene', stripOf(scene), size)}>{scene.scene_number || '–'}</span>
)

import { Map as MapIcon, Pencil } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { EditScene } from '../shell/SceneDialog'
import { SceneTag } from '../shell/SceneTag'
import { useOpenView } from '../shell/useView'
import type { ShotGroup } from './shotGroups'
import { useShotList } from './shotList'
import './SceneHeader.css'

/** "1 3/8" */
export function pagesText(eighths = 0): string {
  const whole = Math.floor(eighths / 8)
  const rest = Math.round(eighths % 8)
  return [whole || '', rest ? `${rest}/8` : ''].filter(Boolean).join(' ')
}

/** Heads the shots of a scene, and stays in sight while they pass. */
export function SceneHeader({ group: { scene, shots } }: { group: ShotGroup }) {
  const { t, tPlural } = useTranslation()
  const { cast } = useShotList()
  const openPlan = useOpenView('floorplan')
  const [isEditing, setIsEditing] = useState(false)
  const days = [...new Set(shots.flatMap(({ shoot_day }) => shoot_day || []))].sort((a, b) => a - b)
  const pages = pagesText(scene?.page_eighths)
  const facts = [
    scene?.name,
    pages && t('preproduction.scene.pages', '{pages} pages', { pages }),
    scene?.cast_ids?.flatMap((id) => cast.get(id) ?? []).join(', '),
    days.length > 0 && t('preproduction.scene.day', 'Day {days}', { days: days.join(', ') }),
    tPlural('preproduction.scene.shots', shots.length, { one: '{count} shot', other: '{count} shots' }),
  ].filter(Boolean)
  return (
    <div className="shot-scene">
      {scene && <SceneTag scene={scene} size="lg" />}
      <h3 className="clip">
        {scene
          ? scene.heading || t('preproduction.scenes.untitled', 'No heading yet')
          : t('preproduction.shots.noScene', 'Without a scene')}
      </h3>
      <span className="facts">
        {facts.map((fact) => (
          <span key={String(fact)} className="clip">
            {fact}
          </span>
        ))}
      </span>
      {scene && openPlan && (
        <IconButton
          icon={MapIcon}
          label={t('preproduction.scene.plan', 'Floor plan')}
          onClick={() => openPlan(scene.id)}
        />
      )}
      {scene && (
        <IconButton
          icon={Pencil}
          label={t('preproduction.scene.edit', 'Edit scene')}
          onClick={() => setIsEditing(true)}
        />
      )}
      {scene && isEditing && <EditScene scene={scene} onClose={() => setIsEditing(false)} />}
    </div>
  )
}

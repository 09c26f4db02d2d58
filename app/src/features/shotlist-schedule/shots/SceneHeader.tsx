/*
 * Turns one group of shots into a heading line: scene tag, heading, a few facts, the shot count
 * and buttons that depend on what the scene has. The group may have no scene, so each part that
 * needs one is guarded, while the count and the shooting days come from the shots and still
 * appear. The buttons either set the local open state, which shows the script or the edit dialog,
 * or hand the scene id to the floor plan view.
 */
import { BookOpen, Map as MapIcon, Pencil } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '@/i18n'
import { Badge, Drawer, IconButton } from '@/shared/components'
import { pagesOf } from '../script/pagesOf'
import { ScriptText } from '../script/ScriptText'
import { EditScene } from '../shell/SceneDialog'
import { SceneTag, useSceneNumber } from '../shell/SceneTag'
import { useOpenView } from '../shell/useView'
import type { ShotGroup } from './shotGroups'
import { useShotList } from './shotList'
import './SceneHeader.css'

/** Heads the shots of a scene, and stays in sight while they pass. */
export function SceneHeader({ group: { scene, shots } }: { group: ShotGroup }) {
  const { t, tPlural } = useTranslation()
  const { cast } = useShotList()
  const numberOf = useSceneNumber()
  const openPlan = useOpenView('floorplan')
  // One state for both panels, so the script and the edit dialog can't be open together.
  const [open, setOpen] = useState<'text' | 'edit' | null>(null)
  // Shots without a day add nothing, and repeats are merged. The numeric comparison matters, as a
  // plain sort compares text: days 10, 2 and 2 become 2, 10 and not 10, 2.
  const days = [...new Set(shots.flatMap(({ shoot_day }) => shoot_day || []))].sort((a, b) => a - b)
  // Whatever is missing comes out as undefined, zero, false or empty text, and the filter drops it
  // so that no empty span is left. Cast ids without an entry in the cast map are passed over.
  const facts = [
    scene?.name,
    scene?.page_eighths && pagesOf(scene.page_eighths, t),
    scene?.cast_ids?.flatMap((id) => cast.get(id) ?? []).join(', '),
    days.length > 0 && t('preproduction.scene.day', 'Day {days}', { days: days.join(', ') }),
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
      {scene?.is_omitted && <Badge tone="warning">{t('script.omitted', 'Omitted')}</Badge>}
      <span className="count">
        {tPlural('preproduction.scene.shots', shots.length, { one: '{count} shot', other: '{count} shots' })}
      </span>
      {scene?.body_text && (
        <IconButton
          icon={BookOpen}
          label={t('preproduction.scene.read', 'Read scene')}
          className="read"
          onClick={() => setOpen('text')}
        />
      )}
      {scene && openPlan && (
        <IconButton
          className="plan"
          icon={MapIcon}
          label={t('preproduction.scene.plan', 'Floor plan')}
          onClick={() => openPlan(scene.id)}
        />
      )}
      {scene && (
        <IconButton
          data-edits
          icon={Pencil}
          label={t('preproduction.scene.edit', 'Edit scene')}
          onClick={() => setOpen('edit')}
        />
      )}
      {scene && open === 'edit' && <EditScene scene={scene} onClose={() => setOpen(null)} />}
      {scene && (
        <Drawer
          isOpen={open === 'text'}
          title={`${numberOf(scene)} ${scene.heading}`}
          onClose={() => setOpen(null)}
        >
          <ScriptText text={scene.body_text} />
        </Drawer>
      )}
    </div>
  )
}

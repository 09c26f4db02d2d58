/*
 * Plays the moves of all nodes that have keyframes and lets somebody scrub through them. Button,
 * slider and the stage's own notices all lead to `show`, which puts one moment on the slider and
 * the canvas. The current time is kept in a ref, so a frame passes without a React render; only
 * starting and stopping go through state.
 */
import { Pause, Play } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { moveDuration, poseAt } from '@/data/preproduction/floorplan'
import { letterOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import type { PlanEditorState } from '../usePlanEditor'
import './Timeline.css'

/** The moves of a plan in time, to be played. Only the canvas follows each frame. */
export function Timeline({ editor: { content, stage } }: { editor: PlanEditorState }) {
  const { t } = useTranslation()
  const moving = content.nodes.filter(({ properties }) => properties.keyframes?.length)
  const duration = moveDuration(moving)
  const [isPlaying, setIsPlaying] = useState(false)
  const now = useRef(0)
  const line = useRef<HTMLInputElement>(null)
  // Time 0 means rest: the poses are emptied and `stage.motion.isPlaying` turns false. Above 0
  // that flag stays true even when paused, unlike the React state of the same name. `now` must be
  // set before the redraw, since the listener below checks it.
  const show = (time: number) => {
    now.current = time
    if (line.current) line.current.value = String(time)
    stage.motion.isPlaying = time > 0
    stage.motion.poses = new Map(time ? moving.map((node) => [node.id, poseAt(node, time)]) : [])
    stage.redraw()
  }
  const latest = useRef(show)
  // The effects below outlive a render; through this ref they reach the `show` that knows the
  // present nodes.
  latest.current = show
  useEffect(() => {
    if (!isPlaying) return
    let frame = 0
    let last = performance.now()
    const step = (moment: number) => {
      // A frame's timestamp can lie before the `performance.now()` taken at the start, and time
      // must not run backwards. Pausing leaves `now` alone, so playing goes on from there.
      const next = now.current + Math.max(0, moment - last)
      last = moment
      if (next >= duration) {
        latest.current(0)
        setIsPlaying(false)
        return
      }
      latest.current(next)
      frame = requestAnimationFrame(step)
    }
    frame = requestAnimationFrame(step)
    return () => cancelAnimationFrame(frame)
  }, [isPlaying, duration])
  // A hand on the plan ends the show: everything stands at its start again.
  useEffect(
    () =>
      stage.subscribe(({ isPlaying: isShown }) => {
        // The reset below sets `now` to 0 first, so a notice arising from it ends here.
        if (isShown || !now.current) return
        latest.current(0)
        setIsPlaying(false)
      }),
    [stage],
  )
  useEffect(
    () => () => {
      stage.motion.isPlaying = false
      stage.motion.poses.clear()
    },
    [stage],
  )
  // This may only come after the hooks, which have to run in the same order on every render.
  if (!moving.length) return null
  return (
    <section className="plan-timeline" aria-label={t('plan.timeline', 'Moves')}>
      <IconButton
        icon={isPlaying ? Pause : Play}
        label={isPlaying ? t('plan.pause', 'Pause') : t('plan.play', 'Play the moves')}
        onClick={() => setIsPlaying(!isPlaying)}
      />
      <div className="tracks">
        <input
          ref={line}
          type="range"
          min={0}
          max={duration}
          step={100}
          defaultValue={0}
          aria-label={t('plan.moment', 'Moment')}
          onChange={(event) => show(Number(event.target.value))}
        />
        {moving.map((node) => (
          <div key={node.id} className="track">
            <span className="clip">{content.labels.get(node.id)}</span>
            <ol style={{ color: content.colors.get(node.id) }}>
              {[{ id: node.id, timeMs: 0 }, ...(node.properties.keyframes ?? [])].map(
                ({ id, timeMs }, index) => (
                  <li key={id} style={{ left: `${duration ? (timeMs / duration) * 100 : 0}%` }}>
                    {letterOf(index)}
                  </li>
                ),
              )}
            </ol>
          </div>
        ))}
      </div>
    </section>
  )
}

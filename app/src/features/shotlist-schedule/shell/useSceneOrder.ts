/*
 * Turns pointer and key events on a list of scenes into calls of `moveScene`. The handlers sit on
 * the list itself and find the scene through the nearest `data-scene` attribute, so rows need no
 * handlers of their own. Both ways end in `move`, which names the scene to follow, or null for the
 * first place in the episode.
 */
import type { KeyboardEvent, PointerEvent } from 'react'
import { moveScene } from '@/core/preproduction'
import { isInEpisode } from '@/data/preproduction'
import type { Episode } from '@/data/records/episodes'
import type { Scene } from '@/data/records/scenes'
import { useTranslation } from '@/i18n'
import { type DropLine, dragWithLine } from '@/shared/hooks/ui/dragWithLine'
import { useSceneNumber } from './SceneTag'

type Drop = DropLine & { after: string | null }

/**
 * Scenes are put in order by dragging, or with Alt and the arrows, each within its episode. Their shots go along.
 */
export function useSceneOrder(scenes: readonly Scene[], episodes: readonly Episode[]) {
  const { t } = useTranslation()
  const numberOf = useSceneNumber()
  const sceneOf = (target: EventTarget) => {
    const id = (target as HTMLElement).closest<HTMLElement>('[data-scene]')?.dataset.scene
    return scenes.find((scene) => scene.id === id)
  }
  const episodeOf = (scene: Scene) => episodes.find((episode) => isInEpisode(scene, episode))
  // Two scenes that belong to none of the episodes are neighbours as well, as undefined equals
  // undefined.
  const isNeighbour = (scene: Scene | undefined, other: Scene) =>
    scene !== undefined && episodeOf(scene) === episodeOf(other)
  const move = (scene: Scene, after: string | null) =>
    moveScene(scene.id, after, { description: t('preproduction.scenes.move', 'Move scene') })

  const findDrop = (x: number, y: number, moved: Scene): Drop | null => {
    const element = document.elementFromPoint(x, y)?.closest<HTMLElement>('[data-scene]')
    // Outside of any scene this is -1, so the lookup below yields undefined and no drop is
    // offered.
    const place = scenes.findIndex(({ id }) => id === element?.dataset.scene)
    if (!element || !isNeighbour(scenes[place], moved)) return null
    const { top, bottom, height } = element.getBoundingClientRect()
    const isAbove = y < top + height / 2
    // The dragged scene can't follow itself, so it is skipped. In A, B, C, with B held over the
    // upper half of C, the slice is A, B and the answer is A: B stays where it is.
    const before = scenes.slice(0, isAbove ? place : place + 1).findLast(({ id }) => id !== moved.id)
    // A scene before the line that is of another episode means the top of this one, hence null.
    return { after: isNeighbour(before, moved) ? (before?.id ?? null) : null, y: isAbove ? top : bottom }
  }

  return {
    onPointerDown: (event: PointerEvent<HTMLElement>) => {
      const scene = sceneOf(event.target)
      // A finger scrolls the list.
      if (!scene || event.button !== 0 || event.pointerType === 'touch') {
        return // The drag keeps the press from doing that.
      }
      ;(event.target as HTMLElement).closest('button')?.focus({ preventScroll: true })
      dragWithLine(event, {
        list: event.currentTarget,
        label: `${numberOf(scene)} ${scene.heading}`,
        findDrop: (x, y) => findDrop(x, y, scene),
        onDrop: ({ after }) => move(scene, after),
      })
    },
    onKeyDown: (event: KeyboardEvent<HTMLElement>) => {
      const step = event.key === 'ArrowDown' ? 1 : event.key === 'ArrowUp' ? -1 : 0
      const scene = sceneOf(event.target)
      if (!step || !event.altKey || !scene) return
      event.preventDefault()
      const own = scenes.filter((other) => isNeighbour(other, scene))
      const place = own.indexOf(scene)
      // In A, B, C, moving C up puts it after A, two places back; moving B up reads index -1 and
      // gives null, the first place. At either end there is no scene to pass and nothing happens.
      if (own[place + step]) move(scene, own[step > 0 ? place + 1 : place - 2]?.id ?? null)
    },
  }
}

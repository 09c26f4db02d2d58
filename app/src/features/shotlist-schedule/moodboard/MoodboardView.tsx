/*
 * Puts a moodboard on the page: it finds the scene whose board is shown, reads its items, and
 * hands them with the actions of useBoardItems to Board. The choice of scene is shared through
 * useActiveSceneId, where null stands for the whole project. The file input and the address prompt
 * live here, so the toolbar and the board open the same ones. The board is keyed by scene, so
 * switching scenes mounts it afresh and drops its local state.
 */
import { Image, ImagePlus, Link } from 'lucide-react'
import { useEffect, useMemo, useRef, useState } from 'react'
import {
  openProjectMoodboard,
  partMoodboardItems,
  useMoodboardItems,
  useProjectMoodboardScene,
  useScenes,
} from '@/core/preproduction'
import { isMoodboardScene, newMoodboardScene } from '@/data/preproduction'
import { useTranslation } from '@/i18n'
import { Button, FileInput, PromptModal, pictureFiles, Select } from '@/shared/components'
import { useMissingPictures } from '@/shared/hooks/documents/useMissingPictures'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useSceneNumber } from '../shell/SceneTag'
import { useActiveSceneId } from '../shell/useView'
import { ViewTools } from '../shell/ViewTools'
import type { SubTabProps } from '../subTabs'
import { Board } from './Board'
import { useBoardItems } from './useBoardItems'
import { useMoodboardPaper } from './useMoodboardPaper'
import './MoodboardView.css'

/**
 * Stands in the list for the project's own board. It is no scene id, so it is turned into null
 * before it is stored as the choice.
 */
const whole = 'project'

/** Pictures and links around a scene, or around the whole project. */
export default function MoodboardView({ projectId }: SubTabProps) {
  const { t } = useTranslation()
  const scenes = useScenes(projectId)
  const numberOf = useSceneNumber()
  const [chosenId, setChosenId] = useActiveSceneId()
  const own = useProjectMoodboardScene(projectId)
  // Asks for the project's board while there is none. Once it exists, own is set and the effect
  // does nothing more.
  useEffect(() => {
    if (!own) openProjectMoodboard(projectId)
  }, [own, projectId])
  // Viewers of a project that has no board yet see an empty one.
  const [empty] = useState(() => newMoodboardScene(projectId))
  // A chosen id that is no longer among the scenes falls back to the project's board, and before
  // that exists to the empty one. So there is a scene to draw on every render.
  const scene = scenes.find(({ id }) => id === chosenId) ?? own ?? empty
  const items = useMoodboardItems(scene.id)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new list is looked at
  useEffect(() => partMoodboardItems(scene.id), [scene.id, items])
  const actions = useBoardItems(projectId, scene.id)
  const collectPaper = useMoodboardPaper()
  const tellMissing = useMissingPictures()
  usePageExport({
    paper: {
      label: t('moodboard.export', 'Export moodboard'),
      disabledReason: items.length ? undefined : t('moodboard.nothing', 'The moodboard is empty'),
      // The paper is collected when the export runs, not on each render. Pictures that could not
      // be had are told only after exportPdf reports success.
      make: async (exportPdf) => {
        const [paper, name, missing] = await collectPaper(scene, items)
        if (await exportPdf('moodboard', paper, name)) tellMissing(missing)
      },
    },
  })
  const [isLinking, setIsLinking] = useState(false)
  // Both ways to add images click this one input. Files chosen here come without a place, so each
  // picture looks for free room on the board.
  const input = useRef<HTMLInputElement>(null)
  const options = useMemo(
    () => [
      { value: whole, label: t('moodboard.project', 'Whole project'), icon: <Image /> },
      ...scenes.map((scene) => ({ value: scene.id, label: `${numberOf(scene)} ${scene.heading}` })),
    ],
    [scenes, t, numberOf],
  )
  const pick = () => input.current?.click()
  return (
    <>
      <ViewTools>
        <Select
          isView
          className="board-choice"
          aria-label={t('moodboard.which', 'Moodboard of')}
          value={isMoodboardScene(scene) ? whole : scene.id}
          onChange={(id) => setChosenId(id === whole ? null : id)}
          options={options}
        />
        <Button data-edits className="board-adds" icon={Link} onClick={() => setIsLinking(true)}>
          {t('moodboard.addLink', 'Add link')}
        </Button>
        <Button data-edits className="board-adds" icon={ImagePlus} onClick={pick}>
          {t('moodboard.addImages', 'Add images')}
        </Button>
      </ViewTools>
      <Board
        key={scene.id}
        items={items}
        actions={actions}
        onPickImages={pick}
        onAddLink={() => setIsLinking(true)}
      />
      <FileInput
        ref={input}
        label={t('moodboard.files', 'Image files')}
        accept={pictureFiles}
        multiple
        onChoose={(_first, all) => actions.addImages(all)}
      />
      <PromptModal
        isOpen={isLinking}
        title={t('moodboard.addLink', 'Add link')}
        label={t('moodboard.address', 'Web address')}
        onConfirm={(address) => {
          // Not waited for: the prompt closes at once, while the link's preview may still be
          // loading. An address that cannot be read is told by a toast.
          void actions.addLink(address)
          setIsLinking(false)
        }}
        onCancel={() => setIsLinking(false)}
      />
    </>
  )
}

/*
 * Puts the film length page together: fields on one side, the four measures and the list of rolls
 * as the result. The setup comes from useToolSetup, while the chosen roll is state of this page
 * and is shared by the fields and the list.
 */
import { useMemo, useState } from 'react'
import { useTranslation } from '@/i18n'
import { ToolColumns, ToolPage, useToolSetup } from '../kit'
import { FilmFields } from './FilmFields'
import { FilmValues } from './FilmValues'
import { filmTool } from './filmSetup'
import { RollList } from './RollList'

export default function FilmLengthCalculatorRoute() {
  const { t } = useTranslation()
  const { setup, change, makeLink } = useToolSetup(filmTool)
  const [chosen, choose] = useState(0)
  const { film, frameRate, rolls } = setup
  // The choice can point past the end after a roll is removed: with 2 chosen and two rolls left,
  // this gives 1. An empty list gives -1, which FilmFields and RollList both take as no roll.
  const roll = Math.min(chosen, rolls.length - 1)
  const description = t(
    'tools.filmLength.seo.description',
    'Convert running time, frames, feet and meters of 35 mm, 16 mm, Super 8, 65 mm and IMAX film stock, and see what is left of each roll.',
  )
  // Keeps the same object between renders until the translated description changes.
  const head = useMemo(
    () => ({
      name: 'Film Length Calculator',
      path: '/tools/film-length-calculator',
      description,
      keywords:
        'film length calculator, film stock, footage calculator, 35mm 4-perf, 16mm, Super 8, 65mm, IMAX 15-perf, frames per foot, running time',
    }),
    [description],
  )
  return (
    <ToolPage
      title={t('filmLength.title', 'Film Length')}
      documentTitle={t('tools.filmLength.title', 'Film Length Calculator')}
      head={head}
      makeLink={makeLink}
    >
      <ToolColumns
        result={
          <>
            <FilmValues setup={setup} change={change} />
            <RollList {...{ film, frameRate, rolls }} chosen={roll} choose={choose} />
          </>
        }
      >
        <FilmFields {...{ film, frameRate, rolls }} change={change} roll={roll} chooseRoll={choose} />
      </ToolColumns>
    </ToolPage>
  )
}

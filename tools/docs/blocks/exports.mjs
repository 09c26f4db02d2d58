// exports FOLDER: what a folder offers others.
import { byName, firstSentence, inCell, offersOf, signature, table, words } from '../code.mjs'

export default ([folder]) =>
  table(
    ['Name', 'What it is'],
    offersOf(folder)
      .filter(({ isType, comment }) => !isType || comment)
      .sort(byName)
      .map((entry) => [inCell(signature(entry)), words(firstSentence(entry.comment))]),
  )

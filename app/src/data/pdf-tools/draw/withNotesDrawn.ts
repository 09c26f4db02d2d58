import { readFile } from '../qpdf/editFile'
import { openLazily } from '../qpdf/openLazily'
import { savePdf } from '../qpdf/structure'
import { drawNotes } from './drawNotes'

/** A file for engines that only read pages: each note that a viewer shows has a drawing. */
export async function withNotesDrawn(file: File): Promise<File> {
  try {
    if (!(await lacksDrawings(file))) return file
    const document = await readFile(file)
    await drawNotes(document)
    return new File([(await savePdf(document)) as Uint8Array<ArrayBuffer>], file.name)
  } catch {
    return file // A file that is locked or damaged beyond mending stays: whoever reads it next says so.
  }
}

/** Few files do, and of the others only their notes are read. */
async function lacksDrawings(file: File): Promise<boolean> {
  const bytes = new Uint8Array(await file.arrayBuffer())
  try {
    return await drawNotes(openLazily(bytes))
  } catch {
    return true // A file that can't be read in this way may have notes.
  }
}

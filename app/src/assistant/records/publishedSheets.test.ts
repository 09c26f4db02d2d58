import { expect, it } from 'vitest'
import { addRecord, getRecord, updateRecord } from '@/core/records'
import { contentOfSheet } from '@/data/call-sheets'
import { projects } from '@/data/records/projects'
import type { Project } from '@/types'
import { outdatedSheets } from './publishedSheets'

it('names a published call sheet once its day has moved, and none of a day that is over', () => {
  const publish = (id: string, date: string) => {
    const sheet = { id, title: id, date }
    const note = { url: '', folder: '', fileName: '', at: '2027-01-02T10:00:00Z' }
    return { ...sheet, published: { ...note, content: contentOfSheet(sheet) } }
  }
  const callSheets = [publish('ahead', '2199-10-05'), publish('over', '2020-10-05')]
  addRecord(projects, { id: 'film', name: 'Film', categories: [], temporaryGear: [], callSheets })
  const listed = () => outdatedSheets(getRecord(projects, 'film') as Project)
  expect(listed()).toEqual([])
  updateRecord(projects, 'film', (project) => ({
    ...project,
    callSheets: callSheets.map((sheet) => ({ ...sheet, date: sheet.date.replace('-05', '-06') })),
  }))
  expect(listed()).toEqual([{ id: 'ahead', title: 'ahead' }])
})

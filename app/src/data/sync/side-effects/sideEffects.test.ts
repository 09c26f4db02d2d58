import { FunctionsHttpError } from '@supabase/supabase-js'
import { expect, it, vi } from 'vitest'
import { type DrainPorts, drainSideEffects, retrySideEffects } from './drainSideEffects'
import { enqueueSideEffect, enqueueStorageUpload, listSideEffects } from './queue'
import { readPendingUpload } from './readPendingUpload'

it('delivers in order, lets one that fails hold up no other, and keeps it for a person', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  let time = Date.now()
  let isMailing = false
  const sent: unknown[] = []
  const ports: DrainPorts = {
    uid: 'me',
    mayLeaveDevice: () => true,
    now: () => time,
    upload: async () => Promise.reject(new Error('no such bucket')),
    placeUpload: async () => true,
    handlers: {
      'email-notification': async (payload, { clientToken, attempt }) => {
        if (!isMailing) throw new Error('the mail server sleeps')
        sent.push([payload, clientToken, attempt])
      },
      invite: async (payload) => sent.push(payload),
    },
  }
  const { blobKey } = await enqueueStorageUpload({ blob: new Blob(['photo']), bucket: 'gone', path: 'me/a' })
  await enqueueSideEffect('email-notification', 'mail', { clientToken: 'once' })
  await enqueueSideEffect('invite', 'Tilda')
  await drainSideEffects({ ...ports, mayLeaveDevice: () => false })
  expect(sent).toEqual([])
  await drainSideEffects(ports)
  await drainSideEffects(ports) // too soon for another try
  expect(sent).toEqual(['Tilda'])

  time += 60 * 60_000
  const noRoom = Object.assign(new Error('no room left'), { status: 507 })
  const noScanner = Object.assign(new Error('the scanner is silent'), { status: 503 })
  for (const reason of [new TypeError('Failed to fetch'), noRoom])
    await drainSideEffects({ ...ports, upload: async () => Promise.reject(reason) })
  expect((await listSideEffects()).map(({ retryCount }) => retryCount)).toEqual([1, 1])

  isMailing = true
  await drainSideEffects({ ...ports, upload: async () => Promise.reject(noScanner) })
  expect(await listSideEffects()).toMatchObject([{ retryCount: 1 }])
  for (let tries = 0; tries < 6; tries++) {
    time += 60 * 60_000
    await drainSideEffects(ports)
  }
  expect(sent).toEqual(['Tilda', ['mail', 'once', 2]])
  expect(await listSideEffects()).toMatchObject([{ retryCount: 5, setAside: 'no such bucket' }])
  expect(await (await readPendingUpload(blobKey))?.text()).toBe('photo')

  const malware = Object.assign(new Error('This file holds malware'), { status: 415 })
  await enqueueStorageUpload({ blob: new Blob(['bad']), bucket: 'papers', path: 'me/b' })
  await drainSideEffects({ ...ports, upload: async () => Promise.reject(malware) })
  expect(await listSideEffects()).toMatchObject([{}, { setAside: 'This file holds malware' }])

  await retrySideEffects()
  await drainSideEffects({ ...ports, upload: async () => 'https://files.example/a' })
  expect([await listSideEffects(), await readPendingUpload(blobKey)]).toEqual([[], null])
})

it('sends a mail once the server takes more of them to one person, however long that lasts', async () => {
  let time = Date.now()
  let isTooMany = true
  const ports: DrainPorts = {
    uid: 'me',
    mayLeaveDevice: () => true,
    now: () => time,
    upload: async () => '',
    placeUpload: async () => true,
    handlers: {
      mail: async () => {
        if (isTooMany) throw new FunctionsHttpError(new Response(null, { status: 429 }))
      },
      message: async () => {
        if (isTooMany) throw { code: 'over_request_rate_limit', message: 'Too many ask for this at once.' }
      },
    },
  }
  await enqueueSideEffect('mail', 'called off')
  await enqueueSideEffect('message', 'hello')
  for (let minute = 0; minute < 60; minute++) {
    time += 60_000
    await drainSideEffects(ports)
  }
  expect(await listSideEffects()).toMatchObject([{ retryCount: 0 }, { retryCount: 0 }])
  isTooMany = false
  await drainSideEffects(ports)
  expect(await listSideEffects()).toEqual([])
})

it('refuses what is incomplete or too large before anything is stored', async () => {
  const blob = new Blob(['x'])
  const huge = { size: 25 * 1024 * 1024 + 1, type: '' } as Blob
  await expect(enqueueSideEffect('', {})).rejects.toThrow('kind required')
  await expect(enqueueStorageUpload({ blob, bucket: 'a', path: '' })).rejects.toThrow('bucket and path')
  const upload = (file: Blob) => enqueueStorageUpload({ blob: file, bucket: 'a', path: 'b' })
  await expect(upload(undefined as never)).rejects.toThrow('blob is required')
  await expect(upload(huge)).rejects.toThrow('exceeds cap 26214400')
  expect(await listSideEffects()).toEqual([])
  for (let count = 0; count < 50; count++) await upload(blob)
  await expect(upload(blob)).rejects.toThrow('queue full (50 pending, cap 50)')
  expect(await listSideEffects()).toHaveLength(50)
})

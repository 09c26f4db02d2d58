import { PGlite, type PGliteOptions } from '@electric-sql/pglite'

const startParams = [...PGlite.defaultStartParams, '-c', 'shared_buffers=16MB']

export const startEngine = (options: PGliteOptions): Promise<PGlite> =>
  PGlite.create({ ...options, startParams })

export { DetailHead, DetailPanel } from './DetailPanel'
export { type Facet, Facets } from './Facets'
export { ListPage } from './ListPage'

// Keeps a file with its project.

export { keepDocument } from './keepDocument'

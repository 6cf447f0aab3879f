// One file a family. After a change here, `npm run schema` writes the baseline migration anew.
export * from './chat'
export * from './material'
export * from './mood'
export * from './place'
export * from './plan'
export * from './post'
export * from './upload'
export * from './user'

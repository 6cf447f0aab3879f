export * from './plan'
// One file a family. After a change here, `npm run schema` writes the baseline migration anew.
export * from './user'

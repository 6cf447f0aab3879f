import { connect } from '../data/database'

/** Makes an empty database on a PostgreSQL server, in place of an old one of that name, and answers its address. */
export async function ownDatabase(url: string, name: string, options = ''): Promise<string> {
  const server = connect(url)
  await server.run(`drop database if exists ${name} with (force)`)
  await server.run(`create database ${name} ${options}`)
  await server.close()
  const own = new URL(url)
  own.pathname = name
  return own.href
}

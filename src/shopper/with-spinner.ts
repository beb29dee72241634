import { spinner } from '../pieces/spinner'

/** Keeps the page waiting for something that was asked for. */
export async function withSpinner<Answer>(work: () => Promise<Answer>): Promise<Answer> {
  spinner().start()
  try {
    return await work()
  } finally {
    spinner().stop()
  }
}

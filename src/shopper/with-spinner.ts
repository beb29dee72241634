import { spinner } from '../pieces/spinner'

/** Shows the spinner over the page until the work ends. */
export async function withSpinner<Answer>(work: () => Promise<Answer>): Promise<Answer> {
  spinner().start()
  try {
    return await work()
  } finally {
    spinner().stop()
  }
}

/** What the parts of the simulator hand to each other. */

export interface SimulatedRequest {
  method: string
  /** Absolute, as a device would address it. */
  url: string
  /** Names in lower case. */
  headers: Record<string, string>
  body: string
}

export interface SimulatedResponse {
  /** 0 when no answer comes, as from an address that cannot be reached. */
  status: number
  headers: Record<string, string>
  body: string
}

/** A request that a real server would refuse. The reason goes into the reply and onto the bench. */
export class Refusal extends Error {
  constructor(
    message: string,
    readonly status = 400,
  ) {
    super(message)
  }
}

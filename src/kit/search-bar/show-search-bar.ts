import { reactive, shallowReactive } from 'vue'
import { openLayer } from '@/core/overlays/layers'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import type { KeyFilter } from '../fields/keypress-validation'
import SearchBarView from './search-bar-view.vue'

export interface SearchBarOptions {
  /** "Search" when there is none. */
  placeholder?: string
  /** "number" shows a number keypad and gives the term as the number reads: without leading zeros, nothing for 0. */
  inputType?: 'search' | 'text' | 'tel' | 'number'
  searchTerm?: string
  /** What may be typed: a filter of `$keypressValidation`, and its kind. */
  keyPress?: KeyFilter
  type?: string
  /** What the whole term must match: characters that do not are left out. */
  pattern?: string
  disable?: boolean
  keyDown?: (event: KeyboardEvent) => void
  keyUp?: (event: KeyboardEvent) => void
  /** False leaves the bar open when the term is submitted. */
  autoClose?: boolean
  /** Runs when the associate closed the bar by its arrow or by leaving the field. */
  runOnClose?: () => void
  /** Hears every change, and may answer another term. */
  searchTermChanged?: (term: string) => string | void
}

export interface SearchBar {
  readonly options: SearchBarOptions
  readonly placeholder: string
  searchTerm: string
  /** It fades out, and still keeps the header's buttons from a second tap. */
  leaving: boolean
  change: (term: string) => void
  submit: () => void
  close: () => void
  /** Tells whether the bar was still there. */
  remove: () => boolean
}

const FADE = 250

/** Settles when a term is submitted. A bar that is closed any other way leaves it pending. */
type SearchBarResult = Promise<string> & {
  /** Hears the term at each change. */
  progress: (hear: (term: string) => void) => SearchBarResult
  /** Removes the bar and hands back what it was given. */
  close: <T>(result?: T) => T | undefined
}

const shown = shallowReactive<{ searchBar?: SearchBar }>({})

/** A search field over the header: typing instead of scanning. */
export const $kvSearchBar = {
  showSearchBar(options: SearchBarOptions = {}): SearchBarResult {
    shown.searchBar?.remove()
    const listeners: ((term: string) => void)[] = []
    let resolve: (term: string) => void

    const bar: SearchBar = reactive({
      options,
      placeholder: options.placeholder || text('searchText'),
      searchTerm: options.searchTerm ?? '',
      leaving: false,

      change(term: string) {
        bar.searchTerm = matching(term, options.pattern)
        listeners.forEach((hear) => hear(bar.searchTerm))
        bar.searchTerm = options.searchTermChanged?.(bar.searchTerm) || bar.searchTerm
      },
      submit() {
        $kvToastr.forgetErrors()
        resolve(options.inputType === 'number' ? withoutLeadingZeros(bar.searchTerm) : bar.searchTerm)
        if (options.autoClose !== false) bar.remove()
      },
      close() {
        if (bar.remove()) options.runOnClose?.()
      },
      remove() {
        const isOpen = !layer.isClosed
        layer.close()
        return isOpen
      },
    })

    const layer = openLayer({
      component: SearchBarView,
      props: { bar },
      overHeader: true,
      holdsScans: false,
      fade: FADE,
      onClosed() {
        bar.leaving = true
        window.hideKeyboard?.()
      },
    })
    shown.searchBar = bar

    const result: SearchBarResult = Object.assign(new Promise<string>((settle) => (resolve = settle)), {
      progress(hear: (term: string) => void) {
        listeners.push(hear)
        return result
      },
      close<T>(handedBack?: T) {
        bar.remove()
        return handedBack
      },
    })
    return result
  },

  /** The bar that was shown last. */
  getSearchBarInfo: () => shown,
}

function matching(term: string, pattern: string | undefined) {
  if (!pattern || matches(term, pattern)) return term
  return [...term].filter((character) => matches(character, pattern)).join('')
}

const matches = (value: string, pattern: string) => new RegExp(`^(?:${pattern})$`).test(value)

const withoutLeadingZeros = (term: string) => term.replace(/^0+/, '')

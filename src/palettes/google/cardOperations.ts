/*
 * Adds methods to Sidebar that turn the arguments of a card into entry functions and append them
 * to a list owned by the caller. They return nothing; the builders in cards.ts make the cards, and
 * addCards does all the appending. Importing the module is enough to install them.
 */
import { extend, feature } from '../../core/compose';
import { type CellsEntry, type EntryFunction, Sidebar } from '../../editor/sidebar';
import {
  createExpandedProductCards,
  createHexagonCards,
  createProductCards,
  createServiceCard,
  createUserDeviceCard,
} from './cards';

/** For plug-ins with cards of their own. Each adds what makes its items to the list. */
const cardOperations = feature<Sidebar>()({
  // Keeps what fns already holds and adds one function per card, in the order of the cards.
  addCards(cards: readonly CellsEntry[], fns: EntryFunction[]): void {
    fns.push(...cards.map(card => this.createEntry(card)));
  },

  addGCP2CardSet(label: string, icon: string, w1: number, w2: number, dt: string, fns: EntryFunction[]): void {
    this.addCards(createHexagonCards(label, icon, [w1, w2], dt), fns);
  },

  addGCP2ProductCardSet(
    label: string,
    icon: string,
    scaleX: number,
    scaleY: number,
    w1: number,
    w2: number,
    dt: string,
    fns: EntryFunction[],
  ): void {
    this.addCards(createProductCards(label, icon, [scaleX, scaleY], [w1, w2], dt), fns);
  },

  // Makes a single card, hence the array around it, where the sets hand over a list.
  addGCP2ServiceCard(label: string, icon: string, w: number, h: number, dt: string, fns: EntryFunction[]): void {
    this.addCards([createServiceCard(label, icon, [w, h], dt)], fns);
  },

  addGCP2ExpandedProductCardSet(label: string, icon: string, w: number, dt: string, fns: EntryFunction[]): void {
    this.addCards(createExpandedProductCards(label, icon, w, dt), fns);
  },

  addGCP2UserDeviceCard(
    label: string,
    icon: string,
    scaleX: number,
    scaleY: number,
    h1: number,
    dt: string,
    fns: EntryFunction[],
  ): void {
    this.addCards([createUserDeviceCard(label, icon, [scaleX, scaleY], h1, dt)], fns);
  },
});

type CardOperations = typeof cardOperations;
/**
 * Tells the compiler about the added methods; the call to extend below supplies them at run time,
 * so both must stay.
 */
declare module '../../editor/sidebar/Sidebar' {
  interface Sidebar extends CardOperations {}
}
extend(Sidebar, cardOperations);

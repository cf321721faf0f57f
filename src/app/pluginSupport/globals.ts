/*
 * Puts the exports of classes on globalThis under their own names, classes first made callable
 * without new, and then offers the shape classes.
 */
import { allowCalls, type Class } from './allowCalls';
import * as classes from './classes';
import './pictures';
import './scripts';
import './services';
import { offerShapeClasses } from './shapeClasses';

/**
 * A function's text starts with "class" only for class syntax, so plain functions are passed on
 * unchanged.
 */
const isClass = (value: unknown): value is Class => typeof value === 'function' && /^class\b/.test(String(value));

for (const [name, value] of Object.entries(classes)) {
  Object.assign(globalThis, { [name]: isClass(value) ? allowCalls(value) : value });
}
offerShapeClasses();

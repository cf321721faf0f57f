/*
 * Types for the listener that serves files and forwards other requests.
 */
import type { RequestListener } from 'node:http';

export function createApplication(options: { folder: string; apiUrl: string; cookieDomain: string }): RequestListener;

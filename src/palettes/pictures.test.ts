/*
 * Searches one fully registered sidebar for pictures from several palettes and checks that each is
 * offered in its expected size. The shapes, stencils and palettes are imported for their side
 * effects alone. A row gives the search terms, the style to recognise a cell by, and that cell's
 * width and height.
 */
import { expect, test } from 'vitest';
import { getInsertedCells, openSidebar, search } from '../editor/sidebar/sidebar.testing';
import '../editor/shapes';
import '../stencils';
import './index';

/**
 * All rows share this sidebar, so registration is finished once, before the first search.
 */
const sidebar = openSidebar();
sidebar.finishRegistration();

const picture = 'image;aspect=fixed;html=1;points=[];align=center;fontSize=12;image=img/lib/';

test.each([
  ['azure application programming connections', `${picture}azure2/devops/API_Connections.svg;`, 68, 45.32],
  ['azure migrate databox gateway', `${picture}azure2/storage/Azure_Stack_Edge.svg;`, 68, 48],
  ['microsoft vm linux non', `${picture}mscae/VM_Linux_Non_Azure.svg;`, 50, 46],
  ['hockey', /^sketch=0;.*shape=qzgraph\.mscae\.cloud\.hockeyapp;fillColor=#0079D6;/, 50, 38],
  ['center admin console', /shape=qzgraph\.mscae\.system_center\.admin_console$/, 50, 36],
  ['central administration site', /shape=qzgraph\.mscae\.enterprise\.database_server$/, 38, 50],
  ['build zone advanced', /SAPIcon=SAP_Build_Work_Zone_-_Advanced_Edition$/, 50, 50],
  ['invoice object', /SAPIcon=Invoice_Object_Recommendation2$/, 50, 50],
  ['adapter non sap', /shape=qzgraph\.sap\.generic\.adapter;/, 28, 28],
  ['nam virtual blade', /^sketch=0;points=.*\.rect;prIcon=nam_virtual_service_blade;fillColor=#FAFAFA;/, 64, 50],
  ['vbond', /^sketch=0;points=\[\[0\.5,0,0\].*\.rect;prIcon=vbond;/, 50, 50],
  ['stealthwatch console', /^points=.*\.stealthwatch_management_console_smc;fillColor=#005073;/, 50, 40],
  ['allied apartments', /^image;points=\[\];.*img\/lib\/allied_telesis\/buildings\/Apartments\.svg;$/, 54, 105],
])('a search for "%s" offers its picture in its size', (terms, style, width, height) => {
  const cells = search(sidebar, terms).found.flatMap(entry => getInsertedCells(sidebar, entry));
  // A string has to equal the whole style, while a pattern may match a part of it. Without a match
  // the geometry is undefined and the expectation fails.
  const found = cells.find(cell => (typeof style === 'string' ? cell.style === style : style.test(cell.style!)));
  expect(found?.geometry).toMatchObject({ width, height });
});

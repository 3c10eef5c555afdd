/*
 * Publishes the yearly report on service customers.
 */
import { serviceCustomers } from '@/features/carReports/serviceCustomers'

export default serviceCustomers.years
